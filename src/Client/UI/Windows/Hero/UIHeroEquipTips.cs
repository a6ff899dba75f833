namespace UI;

public sealed class UIHeroEquipTipsData : PopupData
{
    /// <summary>Id of the hero who wears the piece; 0 to show the piece on its own.</summary>
    public long heroId;

    public int equipId;

    /// <summary>Whether the piece represents a group from which one piece is given.</summary>
    public bool isRewardGroup;
}

/// <summary>Details of a piece of equipment. If a hero wears it, buttons lead to a replacement and to its recipe.</summary>
[Popup("Hero/UIHeroEquipTips")]
public sealed class UIHeroEquipTips : HistoricPopupLayer
{
    const float Width = 1043, Height = 1500, HeightOnHero = 1658;
    const float AttributeShift = 210;
    const string InactiveColor = "bcbfd0";
    const string ActiveColor = "66fe38";
    const string SmithyKey = "City_Smithy";

    static readonly Vector2 singleLinePosition = new(-388, -15);
    static readonly Vector2[] twoLinePositions = [new(-388, 25), new(-388, -45)];

    [PopupField("Root/Content/Center")] SceneObject figures;
    [PopupField("Root/Content/Center/SoldierAdditionBg/InfoBtn")] SceneObject infoButton;
    [PopupField("Root/ExchangeBtn")] SceneObject exchangeButton;
    [PopupField("Root/CompoundBtn")] SceneObject forgeButton;

    public override int PanelId { get; set; } = 59;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    UIHeroEquipTipsData Shown => (UIHeroEquipTipsData)Data!;

    HeroData? Wearer => HeroGameData.I.GetHeroById(Shown.heroId);

    protected override void OnLoad()
    {
        exchangeButton.OnClick(() => PopupManager.I.ShowPanel<UIHeroEquipSelect>(
            new UIHeroEquipSelectData { heroId = Shown.heroId, partId = CH<CR8HeroEquip>.I(Shown.equipId)!.Part }));
        forgeButton.OnClick(GoToSmithy, unless: () => MenuOepnUtils.GetLockReason(SmithyKey));
        infoButton.OnClick(() =>
            UIBubbleTipsMgr.I.ShowHeroEquipSoldierAddAttrTips(CH<CR8HeroEquip>.I(Shown.equipId)!.Part, infoButton.Transform.Position));
    }

    protected override void OnShown()
    {
        if (CH<CR8HeroEquip>.I(Shown.equipId) is not { } piece) return;

        sceneObject.Get<Text>("Root/Title/TitleText").Value = LocalizationMgr.Get(CH<CItem>.I(piece.Id)?.ShowName ?? "");
        sceneObject.Get<Text>("Root/Content/Top/PowerBg/Text").Value = PublicFunc.FormatNumberThousands(PowerOf(piece));
        UIHeroNewUtils.SetHeroEquipItemData(sceneObject.Child("Root/Content/Top/HeroEquipItem"), piece.Id);
        ShowAttributes(piece);
        ShowSuits(piece);
        ShowSoldierBonus(piece);

        bool isOnHero = Wearer != null;
        sceneObject.Child("Root/BG").RectTransform.Size = new(Width, isOnHero ? HeightOnHero : Height);
        forgeButton.Active = isOnHero;
        exchangeButton.Active = isOnHero;
        exchangeButton.Child("RedIcon").Active = Wearer?.IsHaveBetterEquipByPart(piece.Part) == true;
        forgeButton.Child("RedIcon").Active = Recipe.For(piece.Id) is { IsOpen: true, AffordableCount: > 0 };
    }

    /// <summary>Power that the hero would lose without the piece, or the piece's own power if nobody wears it.</summary>
    long PowerOf(CR8HeroEquip piece) => Wearer == null ? piece.Power.ElementAtOrDefault(1) : -Wearer.PowerGainFrom(piece.Part, 0);

    static string Percent(int hundredths) => FormattableString.Invariant($"{hundredths / 100m:0.##}%");

    void ShowAttributes(CR8HeroEquip piece)
    {
        bool hasSpecial = piece.SpecialAtt.Count == 2;
        figures.Child("BaseAttr2").Active = hasSpecial;
        Show("BaseAttr1", piece.Att.ElementAtOrDefault(0), $"{piece.Att.ElementAtOrDefault(1)}", hasSpecial ? -AttributeShift : 0);
        if (piece.SpecialAtt is [var special, var share]) Show("BaseAttr2", special, Percent(share), AttributeShift);

        void Show(string node, int attribute, string value, float x)
        {
            var card = figures.Child(node);
            card.RectTransform.AnchoredPosition = card.RectTransform.AnchoredPosition with { X = x };
            UIHelper.SetImage(card.Get<Image>("Icon"), UIHelper.GetHeroAttrIconBgKey(attribute % 10), "Attribute");
            card.Get<Text>("Text").Value = value;
        }
    }

    /// <summary>Shows the possible bonuses of the piece's set or, if a hero wears it, the actual bonuses of everything they wear.</summary>
    void ShowSuits(CR8HeroEquip piece)
    {
        List<string> bonuses = [];
        foreach (var (index, bonus) in SuitBonusesOf(piece).Index())
            if (bonus is [var property, var value])
                bonuses.Add(LocalizationMgr.Get($"Hero_Artifact_Suit_text{index + 1}") + PlayerBuffHelper.GetPropDes(property, value));

        string color = Wearer == null ? InactiveColor : ActiveColor;
        for (int i = 0; i < twoLinePositions.Length; i++)
        {
            var line = figures.Get<Text>($"SuitBg/AttrText{i + 1}");
            line.Value = i < bonuses.Count ? $"<color=#{color}>{bonuses[i]}</color>" : "";
            line.RectTransform.AnchoredPosition = bonuses.Count > 1 ? twoLinePositions[i] : singleLinePosition;
        }
    }

    IEnumerable<List<int>> SuitBonusesOf(CR8HeroEquip piece)
    {
        if (Wearer is { } wearer)
            return TableSet.Current.SuitBonuses(wearer.Equips.Select(CH<CR8HeroEquip>.I).OfType<CR8HeroEquip>());

        var suit = CH<CR8HeroEquipSuit>.I(piece.SuitId);
        return suit == null ? [] : [suit.Attribute2, suit.Attribute3];
    }

    void ShowSoldierBonus(CR8HeroEquip piece)
    {
        figures.Get<Text>("SoldierAdditionBg/AttrText").Value = piece.Buff is [var property, var value] && !Shown.isRewardGroup
            ? PlayerBuffHelper.GetPropDes(property, value)
            : LocalizationMgr.Get("item_equip_Special");
        infoButton.Active = UIHeroEquipSpecialAttrTip.LinesOf(piece.Part) is not [];
    }

    /// <summary>Closes the window, unless only other pieces have changed. In that case, updates the set bonuses.</summary>
    [PopupEvent(TEventType.HeroEquipsRefresh)]
    void OnEquipsChanged(List<int> slots, long heroId)
    {
        int slot = CH<CR8HeroEquip>.I(Shown.equipId)!.Part - 1;
        bool isElsewhere = slots.Exists(index => index >= 0) && !slots.Contains(slot);
        if (heroId != Shown.heroId || isElsewhere)
            OnShown();
        else
            Close();
    }

    void GoToSmithy()
    {
        PopupManager.I.ShowLayer<UIHeroEquipCompoundMain>(new UIHeroEquipCompoundMainData { equipCfgId = Shown.equipId });
        Close();
    }
}
