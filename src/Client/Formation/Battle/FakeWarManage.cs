using Game.Level;

namespace Dizi.Game.FakeHand;

/// <summary>Holds the state of the idle reward for the life of the program.</summary>
public sealed class FakeWarManage : Ins<FakeWarManage>
{
    public FakeWarReward? fakeWarReward { get; private set; }

    /// <summary>Once for each login.</summary>
    public void InitHookReward() => (fakeWarReward ??= new()).InitFakeWarReward();
}
