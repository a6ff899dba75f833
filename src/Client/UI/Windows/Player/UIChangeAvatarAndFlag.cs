namespace UI;

public sealed class ChangeAvatarAndFlagData : PopupData
{
    public const int AvatarTab = 1, HeroTab = 2, FlagTab = 3;

    public int TabTag = AvatarTab;
}

/// <summary>Changes the player's head, the hero on the profile and the flag. It closes when the server has confirmed a change.</summary>
[Beside(typeof(UIPlayerMain))]
[Popup("Player/UiPlayerFlag")]
public sealed partial class UIChangeAvatarAndFlag : HistoricPopup
{
    const int FiguresInRow = 3;

    [PopupField("Root/Content")] SceneObject content;
    [PopupField("Root/Content/Avatar/Viewport/Content")] UIGrid avatarGrid;
    [PopupField("Root/Content/Hero")] SkelnLoopListView heroList;
    [PopupField("Root/Content/Flag/Viewport/Content")] UIGrid flagGrid;
    [PopupField("Root/Content/Buttom/ID/Flag")] Image ownFlag;
    [PopupField("Root/Content/Buttom/BG1/ButtomText")] Text description;

    // Null until the player chooses: what is merely shown may have changed by the time he confirms.
    CPlayerAvatar? chosenAvatar;
    CNationFlag? chosenFlag;
    HeroData? chosenHero;

    /// <summary>Whether this window has sent a change. Only then does an answer close it.</summary>
    bool hasAsked;

    /// <summary>Marks in each grid what is in use.</summary>
    Action? markUsed;

    public override bool PopBackEnabled => true;
    public override bool DisposeOnClose => true;

    static LPlayer Player => LPlayer.I;

    public void OnFigureSelected(UIListViewItemFigure figure)
    {
        var hero = figure.HeroData!;
        if (hero.HeroId == 0)
        {
            Hide();
            PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = hero.ModelId });
            return;
        }

        chosenHero = hero;
        HighlightChosenHero(heroList.SceneObject);
    }

    protected override void OnLoad()
    {
        content.Child("Buttom/OKBtn").OnClick(Confirm);
        ListAvatars();
        ListOwnPicture();
        ListHeroes();
        ListFlags();
        ShowPlayer();
    }

    protected override void OnPreShown()
    {
        int open = (Data as ChangeAvatarAndFlagData)?.TabTag ?? ChangeAvatarAndFlagData.AvatarTab;
        var tab = content.Get<SkelnTab>($"tabs/tab{open}");
        content.Get<SkelnTabGroup>("tabs").mDefaultTab = tab;
        tab.On = true;
    }

    protected override void RegisterEvent()
    {
        TEventType[] changes =
        [
            TEventType.PlayerChangeAvatar, TEventType.PlayerChangeNationalFlag, TEventType.PlayerChangeCustomHeadIcon,
            TEventType.PlayerChangeHeroSkeletal,
        ];
        foreach (var change in changes) RegisterEvent(change, OnChanged);
    }

    static bool IsUnlocked(CPlayerAvatar avatar) => Player.UnlockAvatars.Contains(avatar.Id);

    static bool IsUsed(CPlayerAvatar avatar) => avatar.Id == Player.AvatarCfgID && !ShowsOwnPicture;

    static void Highlight(UIGrid grid, SceneObject chosen)
    {
        foreach (var cell in grid.MList) cell.Child("HighLight").Active = cell == chosen;
    }

    void OnChanged()
    {
        if (hasAsked)
            Hide();
        else
            markUsed?.Invoke();
    }

    SceneObject AddChoice(UIGrid grid, Func<bool> isUsed, bool locked = false)
    {
        var cell = grid.AddItem();
        var check = cell.Child("Check");
        check.Active = isUsed();
        markUsed += () => check.Active = isUsed();
        cell.Child("Lock").Active = locked;
        return cell;
    }

    void ShowPlayer()
    {
        var alliance = LAllianceMgr.I;
        var allianceFlag = content.Child("Buttom/Alliance/IconAllianceSymbol_q5");
        bool isMember = Player.IsPlayerInUnion();
        allianceFlag.Active = isMember;
        if (isMember) UIHelper.SetAllianceFlag(allianceFlag, alliance.GetUnionFlag());
        content.Get<Text>("Buttom/Alliance/AllianceNameTitle").Value = isMember
            ? UIHelper.Tagged(alliance.GetUnionNickName(), alliance.GetUnionName(), isApart: true)
            : LocalizationMgr.Get("Player_infos_no_alliance");
        content.Get<Text>("Buttom/ID/Name").Value = Player.PlayerName;
    }

    void ListAvatars()
    {
        var avatars = CH<CPlayerAvatar>.RawList().Where(row => row.DisplayKey > 0)
            .OrderByDescending(row => row.Id == Player.AvatarCfgID).ThenByDescending(IsUnlocked).ThenBy(row => row.DisplayOrder);
        foreach (var avatar in avatars)
        {
            var cell = AddChoice(avatarGrid, () => IsUsed(avatar), locked: !IsUnlocked(avatar));
            cell.Get<Image>("Head_q5/Mask/Icon").Grey = !IsUnlocked(avatar);
            OfferHead(cell, avatar).InitData(avatar.Id);
            if (IsUsed(avatar)) Describe(avatar);
        }
    }

    PlayerIconWidget OfferHead(SceneObject cell, CPlayerAvatar? avatar)
    {
        cell.OnClick(() =>
        {
            Highlight(avatarGrid, cell);
            chosenAvatar = avatar;
            choseOwnPicture = avatar == null;
            Describe(avatar);
        });
        return new(cell.Child("Head_q5"));
    }

    /// <param name="avatar">Null is the player's own picture.</param>
    void Describe(CPlayerAvatar? avatar) =>
        description.Value = avatar?.Description ?? LocalizationMgr.Get("Player_Custom_Avatar_Description");

    void ListHeroes()
    {
        List<HeroData> heroes =
            [.. HeroGameData.I.GetPlayerInfoHeroData().Where(hero => hero.HeroCfg != null).DistinctBy(hero => hero.HeroCfg!.Icon1)];
        List<int[]> rows = [.. Enumerable.Range(0, heroes.Count).Chunk(FiguresInRow)];
        heroList.SetRows(rows.Count, (row, index) =>
        {
            row.Name = $"Items_{index}";
            row.GetOrAdd<UIListViewItemFigureRow>().SetHeroData(this, heroes, [.. rows[index]]);
            HighlightChosenHero(row);
        });
    }

    void HighlightChosenHero(SceneObject figures)
    {
        foreach (var figure in figures.AllBelow<UIListViewItemFigure>())
            figure.SetHighlight(chosenHero != null && figure.HeroData == chosenHero);
    }

    void ListFlags()
    {
        var flags = CH<CNationFlag>.RawList().OrderByDescending(row => row.Id == Player.NationalFlag).ThenBy(row => row.DisplayOrder);
        foreach (var flag in flags)
        {
            var cell = AddChoice(flagGrid, () => flag.Id == Player.NationalFlag);
            UIHelper.SetImage(cell.Get<Image>("Flag"), flag.DisplayKey, "Flag");
            cell.OnClick(() =>
            {
                Highlight(flagGrid, cell);
                chosenFlag = flag;
                ShowFlag(flag);
            });
            if (flag.Id == Player.NationalFlag) ShowFlag(flag);
        }
    }

    void ShowFlag(CNationFlag flag) => UIHelper.SetImage(ownFlag, flag.DisplayKey, "Flag");

    /// <summary>Sends all changes, or none if the chosen head is locked.</summary>
    void Confirm()
    {
        if (chosenAvatar != null && !IsUnlocked(chosenAvatar))
        {
            FloatTips.FloatNotOpenYet();
            return;
        }

        bool newAvatar = chosenAvatar != null && (chosenAvatar.Id != Player.AvatarCfgID || Player.UseCustomHeadIcon);
        bool newFlag = chosenFlag != null && chosenFlag.Id != Player.NationalFlag;
        bool newHero = chosenHero != null && chosenHero.ModelId != Player.PlayerInfoHeroModelId;

        if (choseOwnPicture) Player.ChangeCustonHeadIcon(Player.CustomPlayerHead);
        if (newAvatar) Player.ChangeAvatarReq(chosenAvatar!.Id);
        if (newFlag) Player.ChangeNationalFlag(chosenFlag!.Id);
        if (newHero) Player.ChangeHeroSkeletal(chosenHero!.ModelId);

        hasAsked = choseOwnPicture || newAvatar || newFlag || newHero;
        if (!hasAsked) Hide();
    }
}
