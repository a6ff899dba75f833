namespace UI;

/// <summary>A value and its increase.</summary>
public class PowerTextWidget(SceneObject? root) : UIWidgetBase(root)
{
    Text? text1, text2;

    public void SetData(string title1, string title2)
    {
        text1.Alive?.Value = title1;
        text2.Alive?.Value = title2;
    }

    protected override void OnInit()
    {
        text1 = FindFirst<Text>("Text", "Text1");
        text2 = FindFirst<Text>("Text/Add", "Text2");
    }
}
