namespace UI;

/// <summary>Shows for one second what has been collected.</summary>
public sealed class UITxtEffect(UITxtEffect.TxtIconData data) : EffectWindow(data)
{
    const float DURATION = 1000;

    [PopupField("Animation")] RectTransform note;
    [PopupField("Animation/Cont1/Txt1")] Text text1;
    [PopupField("Animation/Cont2/Txt1")] Text text2;
    [PopupField("Animation/Cont1/Txt1/Icon1")] Image icon1;
    [PopupField("Animation/Cont2/Txt1/Icon1")] Image icon2;

    public override string assetPath => "Other/UIMainRssCollect";

    public override void Refresh()
    {
        var lines = (TxtIconData)InitData!;
        note.AnchoredPosition = ToLocal(lines.Pos);
        ShowLine(text1, icon1, lines.DisplayKey1, lines.Txt1);
        ShowLine(text2, icon2, lines.DisplayKey2, lines.Txt2);
    }

    protected override bool Play(float time) => time <= DURATION;

    static void ShowLine(Text label, Image icon, long displayKey, string text)
    {
        label.SceneObject.Parent!.Active = displayKey != 0;
        label.Value = text;
        if (displayKey != 0) UIHelper.SetImage(icon, $"{displayKey}", "");
    }

    public sealed class TxtIconData : UIData
    {
        public long DisplayKey1, DisplayKey2;
        public string Txt1 = "", Txt2 = "";
        public Vector3 Pos;
    }
}
