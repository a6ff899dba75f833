using Game.Level;

namespace Dizi.Game.FakeHand;

/// <summary>Holds the state of the idle reward.</summary>
public sealed class FakeWarManage : SessionIns<FakeWarManage>
{
    public FakeWarReward? fakeWarReward { get; private set; }

    /// <summary>Called once for each login.</summary>
    public void InitHookReward() => (fakeWarReward ??= new()).InitFakeWarReward();

    protected override void OnSessionEnd()
    {
        if (fakeWarReward != null) MessageMgr.UnregisterMsg(fakeWarReward);
    }
}
