namespace UI;

[Later("Map")]
public sealed class UIFightHead : SessionIns<UIFightHead>
{
    public void Init() { }
}
