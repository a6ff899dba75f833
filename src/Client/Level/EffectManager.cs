namespace Game.Effect;

[Later("Level")]
public sealed class EffectManager : Ins<EffectManager>
{
    public void Dispose() { }
}
