namespace UI;

/// <summary>One label.</summary>
public class TextWidget(SceneObject? root) : UIWidgetBase(root)
{
    protected Text? desc;

    public virtual void SetData(string str) => SetDesc(str);

    public void SetDesc(string descStr) => desc.Alive?.Value = descStr;

    protected override void OnInit() => desc = FindFirst<Text>("Text", "Title");
}
