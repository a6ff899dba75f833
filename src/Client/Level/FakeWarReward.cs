namespace Game.Level;

[Later("Level")]
public sealed class FakeWarReward
{
    public void InitFakeWarReward() { }
}
