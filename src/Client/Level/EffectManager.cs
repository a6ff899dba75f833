namespace Game.Effect;

[Later("Level")]
public sealed class EffectManager : SessionIns<EffectManager>
{
    public EffectInfo? GetIdleEffectInfo(int effectId) => null;
    public void RecycleEffect(EffectInfo effect) { }
}
