namespace UI;

/// <summary>The bubble with a title, a text and items. It goes after ten seconds, at a press beside it, or at a click on it.</summary>
public sealed class UIBubbleTip : UIBase
{
    const string Body = "Touch/centre_other";
    const float LifeSeconds = 10, GraceSeconds = .2f, UsualWidth = 560, WidestWidth = 1000, TextRim = 64;

    [PopupField("Touch")] SceneObject m_Touch;
    [PopupField(Body)] RectTransform m_Root;
    [PopupField(Body + "/Title")] Text m_Title;
    [PopupField(Body + "/TF")] Text m_Desc;
    [PopupField(Body + "/ItemList")] SceneObject m_ItemBase;
    [PopupField(Body + "/BuffList")] SceneObject m_BuffBase;
    [PopupField(Body + "/BtnGoto")] SceneObject m_BtnGotoBase;

    readonly List<SceneObject> m_ItemCache = [], m_BuffCache = [];
    SpeechBubble bubble = null!;
    float shownAt;

    public override string assetPath => "Other/Ui_BubbleTip";
    public override bool IsPopup => true;
    public override bool SyncLoad => true;
    public override bool UseDefaultUIRoot => false;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override ESortingOrder SortingOrder => ESortingOrder.MaxOrder;

    public override void Refresh()
    {
        m_Root.SceneObject.Active = InitData is TipData;
        if (InitData is not TipData { Args: var args }) return;

        Write(m_Title, args.title);
        m_Title.Color = UIHelper.GetTipColorByQuality(args.Quality);
        Write(m_Desc, args.desc);
        m_BtnGotoBase.Active = args.jumpType != "";
        m_BtnGotoBase.Child("BtnGoto").OnClick(() => Jump(args.jumpType));
        UpdateItems(args);

        float width = args.isOpenTFHorizontalFit ? Math.Min(m_Desc.Measure(args.desc, Vector2.Zero).Size.X + TextRim, WidestWidth) : UsualWidth;
        m_Root.WidthRule = width;
        var side = args is { KeepLeftRight: false, arrowDir: ArrowDir.Left or ArrowDir.Right } ? ArrowDir.Down : args.arrowDir;
        var thing = args.refTransform.Alive is RectTransform rect ? rect.Size : Vector2.Zero;
        rectTransform.LayoutNow();
        bubble.PointAt(bubble.Locate(args.pos) + args.PosOffset.XY, side, thing);
    }

    protected override void OnLoad()
    {
        string[] sides = ["left", "right", "top", "bottom"];
        bubble = new(m_Root, [.. sides.Select(side => m_Root.SceneObject.Child($"cont_arrows/arrow_{side}"))]);
        m_Touch.OnClick(CloseSelf);
    }

    protected override void OnShown()
    {
        base.OnShown();
        shownAt = Clock.RealTime;
        UpdateEnable = true;
        Refresh();
    }

    protected override void Update(float deltaTime)
    {
        float age = Clock.RealTime - shownAt;
        if (age > LifeSeconds || (age > GraceSeconds && Input.PointerDown && !IsUnderPointer())) CloseSelf();
    }

    static void Write(Text label, string text)
    {
        label.SceneObject.Active = text != "";
        label.Value = text;
    }

    /// <summary>Shows so many copies of a row, each in the place of its prototype.</summary>
    static void ShowRows(SceneObject prototype, List<SceneObject> rows, int count, Action<SceneObject, int> fill)
    {
        while (rows.Count < count)
        {
            rows.Add(UIHelper.Clone(prototype));
            rows[^1].SiblingIndex = prototype.SiblingIndex;
        }
        for (int i = 0; i < rows.Count; i++)
        {
            rows[i].Active = i < count;
            if (i < count) fill(rows[i], i);
        }
    }

    bool IsUnderPointer() => m_Root.ScreenToLocal(Input.Pointer, GameInstance.UICamera, out var point) && m_Root.Rect.Contains(point);

    void UpdateItems(UIBubbleTipsMgr.UIBubbleTipsArgs args)
    {
        var items = args.itemsData != null ? GameUtils.ConvertType(args.itemsData) : args.itemsServerData ?? [];
        ShowRows(m_ItemBase, m_ItemCache, items.Count, (row, i) => new BubbleItemWidget(row.Child("Item/Item")).SetData(items[i]));

        var buffs = args.buffsData ?? [];
        ShowRows(m_BuffBase, m_BuffCache, buffs.Count, (row, i) =>
        {
            UIHelper.SetText(row, "Item/ItemName", buffs[i].Name);
            UIHelper.SetText(row, "Item/ItemName/ItemAmount", buffs[i].Num);
        });
    }

    void Jump(string jumpType)
    {
        CloseSelf();
        UIHelper.BtnJumpHandler(jumpType);
    }

    public sealed class TipData(UIBubbleTipsMgr.UIBubbleTipsArgs args) : UIData
    {
        public UIBubbleTipsMgr.UIBubbleTipsArgs Args => args;
    }
}
