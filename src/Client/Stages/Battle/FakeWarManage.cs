/*
 * Creates the idle reward on demand, sends the requests to claim it, and unregisters it from the
 * message manager when the session ends.
 */
using Game.Level;

namespace Dizi.Game.FakeHand;

/// <summary>Holds the state of the idle reward.</summary>
public sealed class FakeWarManage : SessionIns<FakeWarManage>
{
    public FakeWarReward? fakeWarReward { get; private set; }

    /// <summary>
    /// Repeated calls keep the same object but initialize it again.
    /// </summary>
    public void InitHookReward() => (fakeWarReward ??= new()).InitFakeWarReward();

    /// <summary>Claims the reward that has accumulated.</summary>
    public void Collect()
    {
        MessageMgr.SendOnce(new AutoCollectGetReq());
        MessageMgr.SendOnce(new AutoCollectInfoReq());
        BILog.UserClick("UIFakeWarRewardPop.CollectCoin", "UIFakeRewardPop", "", isModuleBI: false);
    }

    protected override void OnSessionEnd()
    {
        // Still null if InitHookReward was never called in this session.
        if (fakeWarReward != null) MessageMgr.UnregisterMsg(fakeWarReward);
    }
}
