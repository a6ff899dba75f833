namespace Render;

[Later("Map")]
public sealed class EffectManager : Ins<EffectManager>
{
    public void Init() { }
    public void DeInit() { }
    public void RemoveEffect(int id, bool destroy) { }
    public Effect? CreateEffect(int effectCfgId, float aliveTimeSecond) => null;
}
