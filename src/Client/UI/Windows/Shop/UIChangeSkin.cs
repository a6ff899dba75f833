namespace UI;

/// <summary>Skins for the battlefield. All but the standard one are unlocked by stages.</summary>
[Popup("MainCity/UIChangeSkin")]
public sealed class UIChangeSkin : BasePopup
{
    static readonly Dictionary<int, string> descriptions = new()
    {
        [201] = "Function_Adventure_Glass_Desc",
        [1061] = "Function_Adventure_Desert_Desc",
        [401] = "Function_Adventure_Ice_Desc",
        [301] = "Function_Adventure_Lava_Desc",
    };

    [PopupField("Root/Tabs")] SceneObject tabs;
    [PopupField("Root/Tray/Picture")] Image picture;
    [PopupField("Root/BossTip")] SceneObject bossTip;
    [PopupField("Root/BossTip/Icon")] Image bossIcon;
    [PopupField("Root/Desc")] Text desc;
    [PopupField("Root/Button")] SceneObject button;

    ShopSkinData? data;

    protected override void OnInit()
    {
        button.OnClick(() =>
        {
            if (data != null) FieldSkins.Use(data);
        });
        foreach (var node in tabs.Children)
        {
            int id = int.Parse(node.Name);
            node.Get<SkelnTab>().AddTabClickEvent(() => Show(id));
        }
    }

    protected override void OnOpenStart()
    {
        foreach (var skin in FieldSkins.All) ShopSkinMgr.I.MarkSeen(skin);
        Show(FieldSkins.Selected?.id ?? descriptions.Keys.First());
    }

    void Show(int id)
    {
        data = FieldSkins.Find(id);
        if (data == null) return;

        int? used = FieldSkins.Selected?.id;
        foreach (var node in tabs.Children)
        {
            node.Get<SkelnTab>().On = node.Name == $"{id}";
            node.Child("Using").Active = node.Name == $"{used}";
        }

        FieldSkins.ShowPicture(picture, data);
        ShowBoss(data);
        desc.Value = Describe(data);
        button.Active = id != used;
        button.Get<Text>("Text").Value = FieldSkins.ButtonText(data);
    }

    /// <summary>Description of the field, with a line for each bonus.</summary>
    static string Describe(ShopSkinData skin)
    {
        string[] gains = [.. Gains("Skin_own_buff_desc", skin.GetOwnAttrs()), .. Gains("Skin_use_buff_desc", skin.GetUseAttrs())];
        if (gains is []) gains = [LocalizationMgr.Get("Skin_no_buff_desc")];
        return string.Join('\n', gains.Prepend(LocalizationMgr.Get(descriptions.GetValueOrDefault(skin.id))));
    }

    static IEnumerable<string> Gains(string titleKey, List<string> gains) =>
        gains.Select(gain => UIHelper.Pair(LocalizationMgr.Get(titleKey), gain));

    /// <summary>Shows the field's own boss, if it has one.</summary>
    void ShowBoss(ShopSkinData skin)
    {
        int boss = skin.cfg?.HomeMonster?.FirstOrDefault() ?? 0;
        int icon = (int)(CH<CR8Monster>.I(boss)?.Icon ?? 0);
        bossTip.Active = icon != 0;
        if (icon != 0) UIHelper.SetImage(bossIcon, icon, "Hero");
    }
}
