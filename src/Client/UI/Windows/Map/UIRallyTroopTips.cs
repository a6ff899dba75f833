namespace UI;

[Later("Map")]
public sealed class UIRallyTroopTips
{
    public bool isMainBtn;
    public void Init(SceneObject root, string eventNm, bool hide) { }
    public void Refresh() { }
    public void Dispose() { }
}
