/** Fields, by call, that the local back end sends although no page needs them. Other back ends may leave them out. */
export const optionalFields: Record<string, string> = {
  activity:
    'carModel carxing carxing_id click_count expose_count fengmian_image fullname gallery img_path margin_price marketing_price price rule share_count shop_id sub_account_id view_count',
  'activity/detail': 'click_count expose_count share_count shop_id sub_account_id view_count',
  'activity/previous': 'click_count expose_count share_count shop_id sub_account_id view_count',
  'activity/signupListV2': 'activity_id carxing_id sub_account_id',
  'activity/stats': 'carModel carxing_id fengmian_image gallery img_path margin_price rule shop_id sub_account_id',
  batchsend: 'account_id',
  'batchsend/detail': 'account_id',
  'business/businessInfo': 'images isFriends updatetime',
  'car/getRecommendInfo':
    'appearance_color carxing_id create_time discount interior_color shop_id sub_account_id update_time',
  'car/getRecommendList': 'carxing_id create_time shop_id sub_account_id',
  'carSchool/articleInfo': 'categoryID',
  'clueV2/arrivalRemindInfo': 'customer_id',
  'clueV2/partnerRecommendList':
    'action_explain assistant_sub_account_id assistant_sub_account_name color_val create_source info_first_visit_time info_last_visit_time intention intention_count last_action_log last_follow_time last_intention phone recommender recommender_type remark source status sub_account_id sub_account_name tag update_time wechat',
  'coupon/list': 'shop_id',
  'customerCircle/commentInfo': 'circle_id',
  'customerCircle/info': 'addr_city is_resource shop_id',
  'finance/info': 'shop_id',
  'finance/list': 'shop_id',
  'guarantee/getBuyCarList':
    'appoint_submittime big_area_id big_area_text buy_number buyer_account_id buyer_shop_id carxing_id comment_content comment_grade comment_time deposit guige is_platform_apply orderRefund pinpai_id seller_account_id seller_remark seller_shop_id shop_name shop_resource_id sign_time sub_account_apply_status submittime ticket_type to_store user_reason user_remark xunche_offer_id',
  'guarantee/guaranteeDetail':
    'big_area_id buyer_account_id buyer_shop_id carxing_id pinpai_id seller_account_id seller_shop_id xunche_offer_id',
  'guarantee/sellCarList':
    'appoint_submittime big_area_id big_area_text buy_number buyer_account_id buyer_shop_id carxing_id comment_content comment_grade comment_time deposit guige is_platform_apply orderRefund pinpai_id seller_account_id seller_remark seller_shop_id shop_name shop_resource_id sign_time sub_account_apply_status submittime ticket_type to_store user_reason user_remark xunche_offer_id',
  'home/feedbackList': 'account_id canContact type',
  'index/calculator_resourcev2':
    'addr_city carxing carxing_price chexi_id color_name createtime discount fengmian_image head_image insurance interior_color_name is_preferential is_recommend is_resource is_sync location_name op_name overtime pinpai_id procedure_type province_id province_name releasetime remark resource_status salesLocation shop shop_id status stock sub_account_id',
  material: 'account_id',
  'material/detail': 'account_id',
  'materialLibrary/relevantVideoList': 'category_id create_time',
  'materialLibrary/videoInfo': 'category_id create_time',
  'partner/info': 'sub_account_id',
  'partner/list': 'sub_account_id',
  'receiveOrder/info': 'shop_id',
  'receiveOrder/list': 'shop_id',
  'resource/collectionList':
    'account_id big_area_id big_area_name carxing_id color_name createtime fengmian_image insurance interior_color_name is_preferential is_recommend is_sync location_name overtime pinpai_id procedure_type province_id province_name remark resourceLocation resource_id resource_status salesLocation shop_id stock sub_account_id',
  'resource/detail': 'color_name createtime interior_color_name is_recommend is_resource shop_id stock',
  'resource/getResourceList':
    'addr_city big_area_id big_area_name carxing_id chexi_id head_image insurance is_preferential is_recommend is_resource is_sync location_name op_name overtime pinpai_id procedure_type province_id province_name resourceLocation resource_status salesLocation shop_id status stock sub_account_id',
  'resource/list':
    'big_area_name insurance is_preferential is_recommend is_sync location_name procedure_type province_id province_name resourceLocation resource_status salesLocation',
  'resource/matchXuncheList': 'cancelled head_image isDealt op_name shop sub_account_id',
  'resource/me':
    'big_area_id big_area_name carxing_id color_name createtime fengmian_image interior_color_name is_preferential is_recommend is_sync location_name province_id province_name purchase_price resourceLocation resource_status salesLocation shop_id stock sub_account_id',
  'resource/preferentialHistoryList':
    'addr_city big_area_id big_area_name carxing_id chexi_id createtime head_image insurance is_preferential is_recommend is_resource is_sync location_name name op_name pinpai_id procedure_type province_id province_name releasetime remark resourceLocation resource_status salesLocation shop shop_id status sub_account_id',
  'resource/recommendList':
    'addr_city big_area_id big_area_name carxing_id chexi_id head_image insurance is_preferential is_recommend is_resource is_sync location_name op_name overtime pinpai_id procedure_type province_id province_name resourceLocation resource_status salesLocation shop_id status stock sub_account_id',
  'riskManagement/scoreStatsList': 'account_id',
  'shop/shopDetail': 'is_resource',
  'shopPeerReport/list': 'shop_id',
  'speechcraft/getList': 'group_id owner',
  'subAccount/applyInfo': 'shop_id',
  teamtask: 'arrival_num clue_num customer_num of shop_id',
  'teamtask/departmentAccountList': 'of shop_id year',
  'teamtask/detail': 'of shop_id year',
  'toDoList/managerList': 'is_temporary shop_id',
  'usedCar/resourceDetail': 'area_id chexi_id pinpai_id shop_id',
  'usedcar/myResourceList': 'area_id create_time shop shop_id subAccount sub_account_id',
  'usedcar/resourceList': 'create_time shop shop_id status subAccount sub_account_id unique_id update_time',
  'userOrder/contractInfo': 'carxing_id old_carxing_id',
  'userOrder/info': 'carxing_id customer_id intention_product_id name old_carxing_id subAccount',
  'userOrder/list':
    'actualPayment amount car_color_name car_frame_number car_interior_color_name car_num carxing_appearance carxing_id carxing_interior collection_id contract_id coupon couponInfo customer customer_id customer_name deposit discount_amount down_payment fengmian_image hire_purchase intention_product_id is_temporary license_city license_time mileage monthly_payment number_of_periods old_carxing_appearance old_carxing_id old_carxing_interior old_carxing_license_city old_carxing_license_time old_carxing_mileage old_discount_price order_price parent_id phone price receivedAmount send_contract shop_remark sub_account_id title user_id',
  'workCircle/commentList': 'circle_id',
  'workCircle/getList': 'addr_city is_resource shop_id',
  'workCircle/info': 'addr_city is_resource shop_id',
  xunche: 'cancelled isDealt is_resource sub_account_id',
  'xunche/detail': 'freight location offer_valid resource_status suozaidi_addr xunche_id',
  'xunche/matchResourceList': 'big_area_id location_name province_id province_name',
  'xunche/me': 'sub_account_id',
}
