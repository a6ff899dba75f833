namespace UI;

[Later("Shop")]
public sealed class RedShop : GameEngine.RedPointListener
{
    public override void updateBySecond() { }
}
