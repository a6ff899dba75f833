namespace UI;

[Later("City")]
public sealed class UIMainCity : SceneUI
{
    public override string assetPath => "MainCity/UIMainCity";
}
