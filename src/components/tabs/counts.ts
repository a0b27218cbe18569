/** There is no room for more than two digits in a badge. */
export const formatNum = <Count>(count: Count): Count | '99+' => (Number(count) > 99 ? '99+' : count)
