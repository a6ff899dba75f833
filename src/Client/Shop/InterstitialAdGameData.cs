namespace Game.Data;

[Later("Shop")]
public sealed class InterstitialAdGameData
{
    public void Init() { }
}
