namespace UI;

[Later("Map")]
public sealed class UIFightHead : Ins<UIFightHead>
{
    public void Init() { }
    public void DeInit() { }
}
