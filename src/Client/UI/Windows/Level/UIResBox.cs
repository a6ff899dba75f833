namespace UI;

/// <summary>Asks whether something is to be given up for gold.</summary>
[Later("Common")]
public sealed class UIResBox : UIBase
{
    public override string assetPath => "Other/UIResBox";
}

[Later("Common")]
public sealed class UIResBoxData : UIData
{
    public string Desc = "";
    public long NumRes;
    public Action? OnCancel, OnConfirm;
}
