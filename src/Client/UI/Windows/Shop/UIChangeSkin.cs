namespace UI;

/// <summary>The looks of the battle field. Each opens with a stage.</summary>
[Popup("MainCity/UIChangeSkin")]
public sealed class UIChangeSkin : BasePopup
{
    /// <summary>How many seconds the clouds need to cover the screen.</summary>
    const float CloudsCover = 1;

    /// <summary>The type of task whose jump leads to the stages.</summary>
    const int StagesTask = 2003;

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

    static ShopSkinData? InUse => ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.internalSkin);

    protected override void OnInit()
    {
        button.OnClick(() =>
        {
            if (data != null) Use(data);
        });
        foreach (var node in tabs.Children)
        {
            int id = int.Parse(node.Name);
            node.Get<SkelnTab>().AddTabClickEvent(() => Show(id));
        }
    }

    protected override void OnOpenStart()
    {
        foreach (var skin in ShopSkinMgr.I.GetSkinDatas(ShopSkinEnum.internalSkin)) ShopSkinMgr.I.See(skin);
        Show(InUse?.id ?? descriptions.Keys.First());
    }

    void Show(int id)
    {
        data = ShopSkinMgr.I.GetSkinDatas(ShopSkinEnum.internalSkin).FirstOrDefault(skin => skin.id == id);
        if (data == null) return;

        foreach (var node in tabs.Children)
        {
            node.Get<SkelnTab>().On = node.Name == $"{id}";
            node.Child("Using").Active = node.Name == $"{InUse?.id}";
        }

        UIHelper.SetImage(picture, data.GetMaxPreview(), "Skin");
        ShowBoss(data);
        desc.Value = Describe(data);
        button.Active = id != InUse?.id;
        button.Get<Text>("Text").Value = ButtonText(data);
    }

    /// <summary>Says what the field is like, and adds a line for each bonus.</summary>
    static string Describe(ShopSkinData skin)
    {
        string[] gains = [.. Gains("Skin_own_buff_desc", skin.GetOwnAttrs()), .. Gains("Skin_use_buff_desc", skin.GetUseAttrs())];
        if (gains is []) gains = [LocalizationMgr.Get("Skin_no_buff_desc")];
        return string.Join('\n', gains.Prepend(LocalizationMgr.Get(descriptions.GetValueOrDefault(skin.id))));
    }

    static IEnumerable<string> Gains(string titleKey, List<string> gains) =>
        gains.Select(gain => UIHelper.Pair(LocalizationMgr.Get(titleKey), gain));

    /// <summary>Shows the boss that the field has of its own, if any.</summary>
    void ShowBoss(ShopSkinData skin)
    {
        int boss = skin.cfg?.HomeMonster?.FirstOrDefault() ?? 0;
        int icon = (int)(CH<CR8Monster>.I(boss)?.Icon ?? 0);
        bossTip.Active = icon != 0;
        if (icon != 0) UIHelper.SetImage(bossIcon, icon, "Hero");
    }

    internal static string ButtonText(ShopSkinData skin)
    {
        if (skin.isHas) return LocalizationMgr.Get("Bag_use_btn_01");

        return CH<CR8UnlockSkin>.RawList().LastOrDefault(row => row.UnlockIdID == skin.id) is { } rule
            ? LocalizationMgr.Format("System_Adshop_text_9", rule.UnlockIdLevle)
            : LocalizationMgr.Get("Search_Coordinates_Btn_Cap");
    }

    /// <summary>Changes the look behind clouds. Who hasn't got it is led to the stages that bring it.</summary>
    internal static void Use(ShopSkinData skin)
    {
        if (!skin.isHas)
        {
            PopupManager.I.ClearAllDeepUI();
            TaskUtils.GoTo(StagesTask);
            return;
        }

        CloudEffectManager.I.PlayerCloudEffect(PlayCloudEffectType.HideOpen, openShop: false);
        NTimer.CountDown(CloudsCover, () =>
        {
            ShopSkinMgr.I.ChangeSkinReq(skin);
            PopupManager.I.ClearAllDeepUI();
        });
    }
}
