namespace UI;

/// <summary>A slot in a rally, with a member and their arrival time, or buttons to join and to invite others.</summary>
public sealed class UIRallyTroopPlayerItem
{
    readonly UIRallyTroop parent;
    readonly SceneObject root, addPanel, itemPanel, removeBtn;
    readonly PlayerIconWidget playerIcon;

    public UIRallyTroopPlayerItem(UIRallyTroop parent, SceneObject root)
    {
        this.parent = parent;
        this.root = root;
        addPanel = root.Child("Add");
        itemPanel = root.Child("Item");
        removeBtn = root.Child("Item/RemoveBtn");
        playerIcon = new(root.Child("Item/Right/Head/Head_q5"));
        playerIcon.AddListener(EventTriggerType.Click, (_, _) => UIRallyListPlayerItem.ShowProfile(TroopData));
        addPanel.OnClick(OnAddClick);
        root.Child("Add/ShareBtn").OnClick(() =>
        {
            if (parent.GetRallyData() is { } rally) UIChatHelper.ShareRallyToJoin(rally);
        });
        removeBtn.OnClick(OnRemoveClick);
        root.Child("Item/HeroItem/BG").OnClick(OnHeroClick);
    }

    /// <summary>Null for a free slot.</summary>
    public RallyTroopDetail? TroopData { get; private set; }

    public void Refresh(RallyTroopDetail? troop)
    {
        TroopData = troop;
        itemPanel.Active = troop != null;
        addPanel.Active = troop == null;
        if (troop == null)
        {
            ShowFreeSlot();
            return;
        }

        playerIcon.InitData(troop.pHead);
        root.Get<Text>("Item/Right/Text").Value = UIHelper.PlainName(troop.name);
        root.Get<Text>("Item/Power/Text").Value = PublicFunc.FormatNumberThousands(troop.combatPower);
        if (troop.heros is [var hero, ..] && CH<CR8Hero>.I(hero.cfgID) is { } row) ShowHero(hero, row);
        RefreshTime();
    }

    public void RefreshTime()
    {
        if (TroopData is not { } troop || parent.GetRallyData() is not { } rally) return;

        long left = troop.marchingEndTS - GameTime.Time;
        root.Get<Text>("Item/Text").Value = left < 1
            ? LocalizationMgr.Get("Rally_Status_2")
            : UIHelper.Pair(LocalizationMgr.Get("Rally_Status_1"), UIHelper.GetFormatTime(left));
        removeBtn.Active = rally.IsCurrentStateCanKickOrQuitRally && (troop.IsPlayerSelf || rally.IsPlayerSelf);
    }

    void ShowFreeSlot()
    {
        if (parent.GetRallyData() is not { } rally) return;

        bool canJoin = !rally.IsClosed && !rally.IsPlayerSelfJoined;
        root.Child("Add/Plus").Active = canJoin;
        root.Get<Text>("Add/Text").Value = LocalizationMgr.Get(canJoin ? "Rally_Message_Btn" : "Rally_free_place");
    }

    void ShowHero(RallyHero hero, CR8Hero row)
    {
        var heroItem = root.Child("Item/HeroItem");
        UIHelper.SetImage(heroItem.Get<Image>("BG"), UIHelper.GetBagQuelity(row.HeroType), "Quality");
        UIHelper.SetImage(heroItem.Get<Image>("Icon"), row.Icon1, "NewItem");
        UIHeroNewUtils.SetSoldierKind(heroItem.Get<Image>("Level/Image"), row.SoldiersType);
        heroItem.Child("Level/HaveStar").Active = hero.star > 0;
        heroItem.Child("Level/NoStar").Active = hero.star == 0;
        heroItem.Get<Text>("Level/HaveStar/Star/Text").Value = $"{hero.star}";
        heroItem.Get<Text>(hero.star > 0 ? "Level/HaveStar/Text" : "Level/NoStar/Text").Value = $"Lv.{hero.level}";
    }

    void OnHeroClick()
    {
        if (TroopData?.heros is not [var hero, ..]) return;

        PopupManager.I.ShowPanel<HeroInfoPreview>(
            new HeroInfoPreviewData { heroCfgId = hero.cfgID, heroLevel = hero.level, heroStar = hero.star, heroPower = hero.power });
    }

    /// <summary>Joins the rally. Asks for confirmation if it is far away.</summary>
    void OnAddClick()
    {
        if (parent.GetRallyData() is not { } rally) return;

        if (ReasonNotToJoin(rally) is { } reason)
        {
            FloatTips.FloatKey(reason);
            return;
        }

        const int minute = 60;
        int travelTime = MarchUtils.SecondsTo(rally) ?? 0;
        if (travelTime > MetaConfig.UNION_remote_rallying_limit * minute)
        {
            UIMsgBox.Warn(
                LocalizationMgr.Get("MAIL_mail_pop_up_title"), LocalizationMgr.Format("UNION_remote_rallying", travelTime / minute),
                () => StartDispatchTroop(rally));
        }
        else
        {
            StartDispatchTroop(rally);
        }
    }

    static string? ReasonNotToJoin(Rally rally)
    {
        if (rally.IsPlayerSelfJoined) return "Rally_Troop_Already_Joined";
        if (rally.IsClosed) return MarchUtils.RallyClosedKey;

        bool isForbiddenTarget = rally.playerCity is { } target && !LRecon.CanPorprotionScoutOrAttack(target.cityLevel);
        return isForbiddenTarget ? "ERRCODE_cannotsgather" : null;
    }

    static void StartDispatchTroop(Rally rally)
    {
        var order = new MarchArgs { targetId = rally.rallyTroopID, targetPosition = rally.RallyPosition, act = MarchActJoinRally };
        MarchOrders.Give(order, leaving: () =>
        {
            PopupManager.I.ClosePopup<UIRallyTroop>();
            PopupManager.I.ClosePopup<UIRallyList>();
        });
    }

    void OnRemoveClick()
    {
        if (TroopData is not { } troop || parent.GetRallyData() is not { IsCurrentStateCanKickOrQuitRally: true } rally)
            return;

        var data = RallyGameData.I;
        if (troop.IsPlayerSelf && rally.IsPlayerSelf)
            data.RequestDisbandRally(rally.rallyTroopID, () => PopupManager.I.ClosePopup<UIRallyTroop>());
        else if (troop.IsPlayerSelf)
            data.RequestExitRally(rally.rallyTroopID, troop.troopID, onConfirm: null);
        else if (rally.IsPlayerSelf)
            data.RequestKickOutRally(rally.rallyTroopID, troop.troopID);
    }
}
