namespace UI;

public enum UIAllianceBtnListItemEnum { War = 1, Gift, Territory, Tech, Mail, TotalCount }

/// <summary>A menu entry of the alliance's home, with the number of pending items there.</summary>
public sealed class UIAllianceBtnListItemInfo(UIAllianceBtnListItemEnum kind)
{
    SceneObject? root;

    public UIAllianceBtnListItemEnum type => kind;

    string Icon => type switch
    {
        UIAllianceBtnListItemEnum.War => "UI_AL_01",
        UIAllianceBtnListItemEnum.Gift => "UI_AL_02",
        UIAllianceBtnListItemEnum.Territory => "UI_AL_03",
        UIAllianceBtnListItemEnum.Tech => "UI_AL_04",
        _ => "UI_AL_12",
    };

    string Title => type switch
    {
        UIAllianceBtnListItemEnum.War => "UNION_main_union_war",
        UIAllianceBtnListItemEnum.Gift => "Alliance_Function_Btn_Gift",
        UIAllianceBtnListItemEnum.Territory => "Alliance_Btn_Cap_Territory",
        UIAllianceBtnListItemEnum.Tech => "Alliance_Function_Btn_Tech",
        _ => "ui_main_btn_mail",
    };

    int Waiting => type switch
    {
        UIAllianceBtnListItemEnum.Gift => AllianceGiftGameData.I.TotalRedPoint,
        UIAllianceBtnListItemEnum.Territory => LAllianceAltar.I.OnceRedPoint ? 1 : 0,
        UIAllianceBtnListItemEnum.Tech => PlayerBuffHelper.GetAllianceTechDonateNum(),
        _ => 0,
    };

    public void UpdateShowInfo(SceneObject root)
    {
        this.root = root;
        UIUtils.SetImage2(root.Get<Image>("Item/Icon"), "AllianceFlagAtlas", Icon);
        root.Get<Text>("Item/Text").Value = LocalizationMgr.Get(Title);
        RefreshRedPoint();
    }

    /// <summary>Shows the number of pending items on any button that leads to the same place.</summary>
    public void ShowCountOn(SceneObject button) => Count(button, Waiting);

    public static void Count(SceneObject button, int count)
    {
        button.Child("redPoint").Active = count > 0;
        button.Get<Text>("redPoint/Num").Value = $"{count}";
    }

    /// <summary>Updates the count on the entry's own button. Rallies have a separate counter.</summary>
    public void RefreshRedPoint()
    {
        if (root != null && type != UIAllianceBtnListItemEnum.War) ShowCountOn(root.Child("Item"));
    }
}
