using Cfg.Helper;

namespace UI;

public class UITipsData : UIData
{
    /// <summary>Ignored, like the transform: the tooltip always appears in the middle of the screen.</summary>
    public Vector3 UIPos;

    public Transform? UITrans;
}

public class UITipsTextArgs : UITipsData
{
    public string Content = "";
}

public sealed class UITipsTextIconArgs : UITipsTextArgs
{
    public string IconPath = "";
    public bool ShowIconNum;
    public int IconNum;
}

public sealed class UITipsTextGotoArgs : UITipsTextArgs
{
    public string JumpType = "";
}

public sealed class UITipsPureTextArgs : UITipsTextArgs;

public sealed class UITipsItemListArgs : UITipsData
{
    public IReadOnlyList<CValTypId_isi> ItemList = [];
}

public sealed class UITipsBuffListArgs : UITipsData
{
    public IReadOnlyList<CTypIdArg1_sii> BuffList = [];
}

/// <summary>
/// A short explanation above the map. Only one is open at a time. It closes when the player clicks or drags outside it, or zooms.
/// </summary>
public abstract class UITips : UIPopMovingBase
{
    const string Key = "UITips";
    const string Body = "centre_other/animation/";

    public override string assetPath => "Map/ui4102NpcMainTip";
    public override bool UseDefaultUIRoot => false;

    /// <summary>Name of the panel for this type of tooltip.</summary>
    protected abstract string PanelName { get; }

    public static void ShowTips(Vector3 uiPos, string content) => Show<UITipsText>(new UITipsTextArgs { UIPos = uiPos, Content = content });

    public static void ShowTips(Transform uiTrans, string content) =>
        Show<UITipsText>(new UITipsTextArgs { UITrans = uiTrans, Content = content });

    public static void ShowIconAndTips(Vector3 uiPos, int iconDisplayKey, string content, int? iconNum = null) =>
        ShowIconAndTips(uiPos, ResourceDict.GetProxyAssetPath(ProxyAssetType.Icon, iconDisplayKey), content, iconNum);

    public static void ShowIconAndTips(Vector3 uiPos, string iconPath, string content, int? iconNum = null) =>
        Show<UITipsTextIcon>(new UITipsTextIconArgs
        {
            UIPos = uiPos, IconPath = iconPath, Content = content, ShowIconNum = iconNum != null, IconNum = iconNum ?? 0,
        });

    public static void ShowGotoAndTips(Vector3 uiPos, string content, UIHelper.ButtonJumpType jumpType) =>
        ShowGotoAndTips(uiPos, content, $"{jumpType}");

    public static void ShowGotoAndTips(Vector3 uiPos, string content, string jumpType) =>
        Show<UITipsTextGoto>(new UITipsTextGotoArgs { UIPos = uiPos, Content = content, JumpType = jumpType });

    public static void ShowItemList(Vector3 uiPos, IReadOnlyList<CValTypId_isi> itemList) =>
        Show<UITipsItemList>(new UITipsItemListArgs { UIPos = uiPos, ItemList = itemList });

    public static void ShowBuffList(Vector3 uiPos, IReadOnlyList<CTypIdArg1_sii> buffList) =>
        Show<UITipsBuffList>(new UITipsBuffListArgs { UIPos = uiPos, BuffList = buffList });

    public static void ShowPureTips(Vector3 uiPos, string content) =>
        Show<UITipsPureText>(new UITipsPureTextArgs { UIPos = uiPos, Content = content });

    public static void Close() => WndMgr.Hide<UITips>(Key);

    protected sealed override void OnShown()
    {
        var panel = sceneObject.Child(Body + PanelName);
        panel.Active = true;
        panel.FindChild("BtnCondense")?.OnClick(Close);
        Fill(panel);
    }

    protected abstract void Fill(SceneObject panel);

    /// <summary>Creates a row for each entry from a template.</summary>
    protected static void AddRows<T>(SceneObject template, IEnumerable<T> entries, Action<SceneObject, T> fill)
    {
        template.Active = false;
        foreach (var entry in entries)
        {
            var row = UIHelper.Clone(template);
            row.Active = true;
            fill(row, entry);
        }
    }

    // Closing a tooltip destroys it, so no old content can remain.
    static void Show<T>(UITipsData data) where T : UITips, new()
    {
        Close();
        WndMgr.Show<T>(Key, data);
    }
}

public sealed class UITipsText : UITips
{
    protected override string PanelName => "Cont2";

    protected override void Fill(SceneObject panel) => panel.Get<Text>("Info").Value = ((UITipsTextArgs)InitData!).Content;
}

public sealed class UITipsTextIcon : UITips
{
    protected override string PanelName => "Cont1";

    protected override void Fill(SceneObject panel)
    {
        var args = (UITipsTextIconArgs)InitData!;
        panel.Get<Text>("Info").Value = args.Content;
        UIHelper.SetImage(panel.Get<Image>("Icon"), args.IconPath);
        panel.Get<Text>("Icon/Txt").Value = $"{args.IconNum:N0}";
        panel.Child("Icon/TxtBg").Active = args.ShowIconNum;
        panel.Child("Icon/Txt").Active = args.ShowIconNum;
    }
}

public sealed class UITipsTextGoto : UITips
{
    protected override string PanelName => "TextButton";

    protected override void Fill(SceneObject panel)
    {
        var args = (UITipsTextGotoArgs)InitData!;
        panel.Get<Text>("Text").Value = args.Content;
        panel.Child("BtnGoto").OnClick(() =>
        {
            Close();
            UIHelper.BtnJumpHandler(args.JumpType);
        });
    }
}

/// <summary>Lists resources first, then items.</summary>
public sealed class UITipsItemList : UITips
{
    protected override string PanelName => "ItemList";

    protected override void Fill(SceneObject panel)
    {
        var entries = ((UITipsItemListArgs)InitData!).ItemList;
        var shown = entries.Where(entry => entry.Typ == AssetType.Rss).Concat(entries.Where(entry => entry.Typ == AssetType.Item));
        AddRows(panel.Child("RewardList/Content/Reward"), shown, static (row, entry) =>
        {
            UIHelper.SetImage(row.Get<Image>("Icon"), CfgAssetHelper.GetAssetDisplayKey(entry.Typ, entry.Id));
            row.Get<Text>("TxtName").Value = CfgAssetHelper.GetAssetName(entry.Typ, entry.Id);
            row.Get<Text>("TxtNum").Value = $"{entry.Val}";
        });
    }
}

public sealed class UITipsBuffList : UITips
{
    protected override string PanelName => "BuffList";

    protected override void Fill(SceneObject panel)
    {
        var buffs = ((UITipsBuffListArgs)InitData!).BuffList.Where(entry => entry.Typ != "buff" || CategoryOf(entry) != null);
        AddRows(panel.Child("ViewRect/Grid/Buff"), buffs, static (row, entry) =>
        {
            var category = entry.Typ == "buff" ? CategoryOf(entry) : null;
            row.Get<Text>("Name").Value = category?.Name ?? "";
            row.Get<Text>("Value").Value = category == null ? "" : $"{entry.Arg1}";
        });
    }

    static CBuffCategory? CategoryOf(CTypIdArg1_sii entry) => CH<CBuffCategory>.I(CH<CBuff>.I(entry.Id)?.Category ?? 0);
}

public sealed class UITipsPureText : UITips
{
    protected override string PanelName => "Text";

    protected override void Fill(SceneObject panel) => panel.Get<Text>("Text").Value = ((UITipsPureTextArgs)InitData!).Content;
}
