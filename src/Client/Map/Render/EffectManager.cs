namespace Render;

[Later("Map")]
public sealed class EffectManager : Ins<EffectManager>
{
    public void Init() { }
    public void DeInit() { }
}
