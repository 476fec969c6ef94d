/*
 * Keeps the texts of analytics events in one place, as constants for the calls that log them.
 * Those with numbered blanks are patterns: they go through Engine::Format first, as
 * AbstractAnalytics does with the two currency events. The text is what a service receives, so
 * changing one makes it a different event there, while renaming a constant changes nothing outside
 * the code.
 */
#pragma once

namespace Tovan::Analytics {
// What the analytics services hear of. Whoever sends an event fills in what stands for {0}.
struct EventNames {
    // ---- ads ----
    static constexpr const char* EventInterstitialStarted = "interstitial_started";
    static constexpr const char* EventInterstitialFinished = "interstitial_finished";
    static constexpr const char* EventInterstitialClicked = "interstitial_clicked";
    static constexpr const char* EventRewardedUserDemand = "rewarded_user_demand";
    // The text shortens the word to "inters", so look for that in reports and not for the
    // constant's name.
    static constexpr const char* EventRewardedInterstitialStarted = "rewarded_inters_started";
    static constexpr const char* EventRewardedInterstitialFinished = "rewarded_inters_finished";
    // The blank sits in the middle: a type called box gives "rewarded_box_appeared".
    static constexpr const char* EventTypedRewardedAppeared = "rewarded_{0}_appeared";
    // Shown in the constant is "started" in the text, here and in the typed one below.
    static constexpr const char* EventRewardedShown = "rewarded_started";
    // A type called inters would give the same text as EventRewardedInterstitialStarted.
    static constexpr const char* EventTypedRewardedShown = "rewarded_{0}_started";
    static constexpr const char* EventRewardedClicked = "rewarded_clicked";
    static constexpr const char* EventTypedRewardedClicked = "rewarded_{0}_clicked";
    static constexpr const char* EventRewardedCompleted = "rewarded_completed";
    static constexpr const char* EventTypedRewardedCompleted = "rewarded_{0}_completed";
    static constexpr const char* EventTypedRewardedGet = "rewarded_{0}_get";
    // The ending is fixed, so 3 gives "3th_rewarded".
    static constexpr const char* EventWatchNthRewarded = "{0}th_rewarded";
    // Has two blanks, so the order of the arguments counts: 5 and 2 give "5th_rv_2".
    static constexpr const char* EventNthRewardedFirstNhour = "{0}th_rv_{1}";

    // ---- levels and money ----
    static constexpr const char* EventLevelStarted = "Level Started";
    // The level events have capitals and spaces. FirebaseAnalytics sends "Level Failed" as
    // "level_failed", while the other two clients pass it on unchanged.
    static constexpr const char* EventLevelInterupted = "Level Interupted";
    static constexpr const char* EventLevelFailed = "Level Failed";
    static constexpr const char* EventLevelAchieved = "Level Achieved";
    // Filled in by AbstractAnalytics::LogEarnCurrency. GAAnalytics overrides that method and does
    // not use this text.
    static constexpr const char* EventEarnCurrency = "Earn {0}";
    static constexpr const char* EventSpendCurrency = "Spend {0}";

    // ---- progress in the game ----
    static constexpr const char* RemoteConfigFetchUnsuccessful = "remote_config_fetch_unsuccessful";
    static constexpr const char* ReachTutorialX = "reach_tutorial_{0}";
    static constexpr const char* CompleteTutorialX = "complete_tutorial_{0}";
    // For site 4 the three patterns give "build_site_4", "unlock_site_4" and "complete_site_4".
    static constexpr const char* BuildSiteN = "build_site_{0}";
    static constexpr const char* UnlockSiteN = "unlock_site_{0}";
    static constexpr const char* CompleteSiteN = "complete_site_{0}";
    static constexpr const char* BuildSlotN = "build_slot_{0}";
    static constexpr const char* CompleteSlotN = "complete_slot_{0}";
    static constexpr const char* CleanNStarted = "clean_{0}_started";
    static constexpr const char* CleanNCompleted = "clean_{0}_completed";
    static constexpr const char* DecorateN = "decorate_{0}";
    static constexpr const char* UpgradeX = "upgrade_{0}";
    // Complete as it stands. UpgradeX filled with "equipment" would give the very same text.
    static constexpr const char* UpgradeEquipment = "upgrade_equipment";
    static constexpr const char* AcceptRatingX = "accept_rating_{0}";
    static constexpr const char* InviteHelper = "invite_helper";

    // ---- what was bought and claimed ----
    static constexpr const char* PurchaseSmallBox = "purchase_smallbox";
    static constexpr const char* PurchaseBigBox = "purchase_bigbox";
    static constexpr const char* PurchaseSmallCash = "purchase_small_cash";
    static constexpr const char* PurchaseBigCash = "purchase_big_cash";
    // Two blanks again: 2 and 5 give "buy_pose_2_5".
    static constexpr const char* BuyPoseNX = "buy_pose_{0}_{1}";
    static constexpr const char* CompleteEventTask = "complete_event_task_{0}";
    static constexpr const char* ClaimGemTask = "claim_gem_task_{0}";
    // Takes no argument, unlike ClaimGemTask above it.
    static constexpr const char* ClaimGemEvent = "claim_gem_event";
    static constexpr const char* ClaimBonePass = "claim_bone_pass";
    static constexpr const char* ClaimRewardPass = "claim_reward_pass";

    // ---- what was looked at ----
    static constexpr const char* VisitBookPopup = "visit_book_popup";
    // Filled with "popup" this would equal VisitBookPopup, so no item should go by that name.
    static constexpr const char* VisitBookItem = "visit_book_{0}";
    static constexpr const char* VisitChallengeEventPopup = "visit_challenge_event_popup";
    static constexpr const char* VisitCustomizePose = "visit_customize_pose_popup";
    static constexpr const char* VisitEquipmentPopup = "visit_equipment_popup";
    static constexpr const char* VisitInvitePopup = "visit_invite_popup";
    // The words stand in another order in the text than in the constant.
    static constexpr const char* VisitMuseumListPopup = "visit_list_of_museum_popup";
    static constexpr const char* VisitPassPopup = "visit_pass_popup";
    static constexpr const char* VisitPassMissionPopup = "visit_pass_mission_popup";
    static constexpr const char* VisitPassRewardPopup = "visit_pass_reward_popup";
    static constexpr const char* VisitShopPopup = "visit_shop_popup";
};
} // namespace Tovan::Analytics
