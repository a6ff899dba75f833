namespace Game.Data;

[Later("Shop")]
public sealed class InterstitialAdGameData : SessionIns<InterstitialAdGameData>
{
    public void Init() { }
}
