namespace Render;

[Later("Map")]
public sealed class EffectManager : SessionIns<EffectManager>
{
    public void Init() { }
    public void RemoveEffect(int id, bool destroy) { }
    public Effect? CreateEffect(int effectCfgId, float aliveTimeSecond) => null;
}
