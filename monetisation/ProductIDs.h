#pragma once

namespace Tovan::Purchasing {
// Ids that code may name. All others reach it through designers' data.
struct ProductIDs {
    static constexpr const char *VipMember1 = "vip_member_1", *VipMember2 = "vip_member_2";
    static constexpr const char *DiamondPack1 = "diamond_pack_1", *DiamondPack2 = "diamond_pack_2",
                                *DiamondPack3 = "diamond_pack_3", *DiamondPack4 = "diamond_pack_4",
                                *DiamondPack5 = "diamond_pack_5";
    static constexpr const char *Offline10h = "offline_10h", *X2Gold = "x2_gold";
    static constexpr const char *StarterSmallCheap = "starter_small_cheap",
                                *StarterSmallMedium = "starter_small_medium",
                                *StarterSmallLarge = "starter_small_large", *StarterBigCheap = "starter_big_cheap",
                                *StarterBigMedium = "starter_big_medium", *StarterBigLarge = "starter_big_large";
    static constexpr const char *StarterSmallCheapReg = "starter_small_cheap_reg",
                                *StarterSmallMediumReg = "starter_small_medium_reg",
                                *StarterSmallLargeReg = "starter_small_large_reg",
                                *StarterBigCheapReg = "starter_big_cheap_reg",
                                *StarterBigMediumReg = "starter_big_medium_reg",
                                *StarterBigLargeReg = "starter_big_large_reg";
    static constexpr const char *BizpointPack1 = "bizpoint_pack_1", *BizpointPack2 = "bizpoint_pack_2",
                                *LteBizPoints = "lte_biz_points";
    static constexpr const char *LteOffer1 = "lte_offer_1", *LteOffer2 = "lte_offer_2", *LteOffer3 = "lte_offer_3",
                                *LteOffer4 = "lte_offer_4", *LteOffer5 = "lte_offer_5";
    static constexpr const char *TicketPack1 = "ticket_pack_1", *TicketPack2 = "ticket_pack_2",
                                *TicketPack3 = "ticket_pack_3", *DailyTicket = "daily_ticket";
    static constexpr const char *WsResourcePack1 = "ws_resource_pack_1", *WsResourcePack2 = "ws_resource_pack_2";
    static constexpr const char *AdsFree = "ads_free", *AdsFreeReg = "ads_free_reg";
    static constexpr const char *ComCorvennaIapTestFailed = "com.corvenna.iap.test_failed",
                                *ComCorvennaIapTestSuccess = "com.corvenna.iap.test_success";
};
} // namespace Tovan::Purchasing
