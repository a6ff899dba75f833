namespace Game.Effect;

[Later("Level")]
public sealed class EffectManager : Ins<EffectManager>
{
    public void Dispose() { }
    public EffectInfo? GetIdleEffectInfo(int effectId) => null;
    public void RecycleEffect(EffectInfo effect) { }
}
