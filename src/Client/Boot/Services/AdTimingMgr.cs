namespace Logic;

/// <summary>Handles rewarded videos. This client doesn't show any, so there are never any rewards.</summary>
public sealed class AdTimingMgr : Ins<AdTimingMgr>
{
    public bool adState;

    public bool isAdBI = true;

    public void InitData() => adState = false;

    public void UnInitData() => adState = false;

    /// <summary>Tells the player that videos aren't available yet. Neither callback runs.</summary>
    public void Play(
        string adTimingType, Action<object[]>? onAdPlaySuccessAction, Action? onAdPlayFailedAction = null, params object[] paramList) =>
        FloatTips.FloatMsg(LocalizationMgr.GetUIString("ChapterQuest_Text6"));

    /// <summary>Only reports the call to the analytics, since no video can have been started.</summary>
    public void RewardVideoAdShowerEvent(string placement) => AdTimingBI("ErrorCode", "groupId:NoFind", "adShopId:NoFind");

    public void AdTimingBI(string controlId, params string[] args) => BILog.UserClick(controlId, controlId, controlId, args, isAdBI);
}
