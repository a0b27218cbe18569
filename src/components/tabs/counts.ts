/** More than two digits don't fit on a mark. */
export const formatNum = <Count>(count: Count): Count | '99+' => (Number(count) > 99 ? '99+' : count)
