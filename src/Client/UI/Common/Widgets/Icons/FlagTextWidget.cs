namespace UI;

/// <summary>A label with a picture at "Img", or at an "Icon" below the label.</summary>
public class FlagTextWidget(SceneObject? root) : IconDescWidget(root)
{
    protected override void OnInit() => icon = FindFirst<Image>("Img", "Text/Icon");
}
