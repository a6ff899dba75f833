namespace UI;

[Later("Hero")]
public sealed class UIHero_Voice
{
    public void SetHeroData(int heroID, SceneObject? figure, bool autoPlay) { }
    public void OnHeroTouch() { }
    public void ClearData() { }
}
