using Game.Level;

namespace Dizi.Game.FakeHand;

/// <summary>Holds the state of the idle reward for the life of the program.</summary>
public sealed class FakeWarManage : Ins<FakeWarManage>
{
    public FakeWarReward? fakeWarReward { get; private set; }

    /// <summary>Only the first call does anything.</summary>
    public void InitHookReward()
    {
        if (fakeWarReward != null) return;

        fakeWarReward = new();
        fakeWarReward.InitFakeWarReward();
    }
}
