namespace UI;

/// <summary>A bubble with a title, a text and items. Closes after a while, when it is clicked, or at a press outside it.</summary>
public sealed class UIBubbleTip : UIBase
{
    const string Body = "Touch/centre_other";
    const float DefaultWidth = 560;
    const float MaxWidth = 1000;
    const float TextMargin = 64;

    [PopupField("Touch")] SceneObject touch;
    [PopupField(Body)] RectTransform root;
    [PopupField(Body + "/Title")] Text title;
    [PopupField(Body + "/TF")] Text desc;
    [PopupField(Body + "/ItemList")] SceneObject itemBase;
    [PopupField(Body + "/BuffList")] SceneObject buffBase;
    [PopupField(Body + "/BtnGoto")] SceneObject btnGotoBase;
    [PopupField(Body + "/BtnGoto/BtnGoto")] SceneObject gotoButton;

    readonly List<ItemRow> itemCache = [];
    readonly List<BuffRow> buffCache = [];
    SpeechBubble bubble = null!;
    BubbleLifetime life = null!;

    public override string assetPath => "Other/Ui_BubbleTip";
    public override bool IsPopup => true;
    public override bool SyncLoad => true;
    public override bool UseDefaultUIRoot => false;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override ESortingOrder SortingOrder => ESortingOrder.MaxOrder;

    public override void Refresh()
    {
        var args = (InitData as TipData)?.Args;
        root.SceneObject.Active = args != null;
        if (args == null) return;

        Fill(args);
        Place(args);
    }

    protected override void OnLoad()
    {
        string[] sides = ["left", "right", "top", "bottom"];
        bubble = new(root, [.. sides.Select(side => root.SceneObject.Child($"cont_arrows/arrow_{side}"))]);
        touch.OnClick(CloseSelf);
    }

    protected override void OnShown()
    {
        life = new();
        UpdateEnable = true;
        Refresh();
    }

    protected override void Update(float deltaTime)
    {
        if (life.IsOver(Input.PointerDown && !UIHelper.IsUnderPointer(root))) CloseSelf();
    }

    void Fill(UIBubbleTipsMgr.UIBubbleTipsArgs args)
    {
        Write(title, args.title);
        title.Color = UIHelper.GetTipColorByQuality(args.Quality);
        Write(desc, args.desc);
        btnGotoBase.Active = args.jumpType != "";
        gotoButton.OnClick(() => Jump(args.jumpType));
        UpdateItems(args);
    }

    void Place(UIBubbleTipsMgr.UIBubbleTipsArgs args)
    {
        root.Size = root.Size with { X = args.isOpenTFHorizontalFit ? SingleLineWidth(args.desc) : DefaultWidth };
        rectTransform.LayoutNow();

        bool isBeside = args.arrowDir is ArrowDir.Left or ArrowDir.Right;
        var side = isBeside && !args.KeepLeftRight ? ArrowDir.Down : args.arrowDir;
        var thingSize = args.refTransform.Alive is RectTransform rect ? rect.Size : Vector2.Zero;
        bubble.PointAt(bubble.Locate(args.pos) + args.PosOffset.XY, side, thingSize);
    }

    static void Write(Text label, string text)
    {
        label.SceneObject.Active = text != "";
        label.Value = text;
    }

    /// <summary>Clones the prototype, next to it, until there are enough rows.</summary>
    static void CreateRows<TRow>(SceneObject prototype, List<TRow> rows, int count, Func<SceneObject, TRow> create)
        where TRow : UIWidgetBase
    {
        while (rows.Count < count)
        {
            rows.Add(create(UIHelper.Clone(prototype)));
            rows[^1].rootObj.SiblingIndex = prototype.SiblingIndex;
        }
    }

    float SingleLineWidth(string text)
    {
        float width = MathF.Ceiling(desc.Measure(text, Vector2.Zero).Size.X) + TextMargin;
        return width <= MaxWidth ? width : DefaultWidth;
    }

    void UpdateItems(UIBubbleTipsMgr.UIBubbleTipsArgs args)
    {
        var items = args.itemsData != null ? GameUtils.ConvertType(args.itemsData) : args.itemsServerData ?? [];
        CreateRows(itemBase, itemCache, items.Count, root => new(root));
        UIHelper.FillSlots(itemCache, items, (row, item) => row.Cell.SetData(item));

        var buffs = args.buffsData ?? [];
        CreateRows(buffBase, buffCache, buffs.Count, root => new(root));
        UIHelper.FillSlots(buffCache, buffs, (row, buff) => row.SetData(buff));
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

    sealed class ItemRow(SceneObject root) : UIWidgetBase(root)
    {
        public BubbleItemWidget Cell { get; } = new(root.Child("Item/Item"));
    }

    sealed class BuffRow(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("Item/ItemName")] Text name;
        [PopupField("Item/ItemName/ItemAmount")] Text amount;

        public void SetData(UIBubbleTipsMgr.BuffShowArgs buff)
        {
            name.Value = buff.Name;
            amount.Value = buff.Num;
        }
    }
}
