namespace Guide;

[Later("Tutorial")]
public sealed class GuideInstance : Ins<GuideInstance>
{
    public void Init() { }
    public void DeInit() { }
}
