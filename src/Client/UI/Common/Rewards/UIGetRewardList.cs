namespace UI;

public sealed class UIGetRewardListData : PopupData
{
    public List<TypIDVal>? rewards;

    /// <summary>Heroes among them whom the player had before. All others are new.</summary>
    public List<HeroData> heroes = [];

    /// <summary>Keys and experience of an alliance gift; each is shown when above 0.</summary>
    public int keyItemCount, expItemCount;

    /// <summary>The rewards fly to the main screen when the popup closes.</summary>
    public bool flyAssets = true;

    /// <summary>The rewards fly into a bag in the popup, which closes after that.</summary>
    public bool isShowBag;

    /// <summary>Several of the same reward are shown as one, with their sum.</summary>
    public bool isMergeReward = true;

    /// <summary>Runs once, when the popup has closed.</summary>
    public Action? callBack;

    /// <summary>What a click beside the popup does once it has closed it. The popup then leaves free what lies near the pointer.</summary>
    public Action? beside;
}

/// <summary>The prototypes of the cells of <see cref="UIGetRewardList"/>.</summary>
public sealed class UIGetRewardListPop : UIWidget
{
    public SceneObject GoItemArmy, GoItemHero, GoItem;
}

/// <summary>Shows what the player has received.</summary>
[Popup("Public/UIWinRewardGrid", IsNews = true)]
public sealed class UIGetRewardList : HistoricPopup
{
    const int MostInGrid = 12;
    const float BagFadeSeconds = .5f;

    /// <summary>What stays free above and below it, in units: the purse, into which prizes fly, must be in sight.</summary>
    const float Rim = 210;

    /// <summary>The first cell springs up when the panel stands.</summary>
    const float PanelSeconds = .25f;

    /// <summary>Seconds between one cell and the next.</summary>
    const float CellPause = .07f;

    /// <summary>In so many seconds a cell springs up.</summary>
    const float CellSeconds = .3f;

    /// <summary>In so many seconds its number counts up.</summary>
    const float CountSeconds = .5f;

    /// <summary>The bag waits no longer than this, also for rewards that don't fly to it.</summary>
    const float LongestFlight = 2.5f;

    [PopupField("Root")] SceneObject rootObj;
    [PopupField("BagBtn")] CanvasGroup bagBtnTemplate;
    [PopupField("Root/Grid")] RewardGrid rewardItemParent;
    [PopupField("Root/ScrollView/View/Grid")] RewardGrid scrollViewGrid;
    [PopupField("Root/ScrollView")] ScrollArea scrollView;
    [PopupField("Root/Button/Btn")] SceneObject okButton;

    /// <summary>All cells made so far, by their prototype.</summary>
    readonly List<(SceneObject Prototype, SceneObject Cell)> itemObjList = [];

    /// <summary>What this opening shows, and where.</summary>
    readonly List<(TypIDVal Reward, SceneObject Cell)> shown = [];

    /// <summary>The widgets of the item cells.</summary>
    readonly Dictionary<SceneObject, BagItemNewWidget> widgetDic = [];

    /// <summary>The given heroes who have no cell yet.</summary>
    List<HeroData> known = [];

    UIGetRewardListData data = new();
    bool isBagClosing;

    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    UIGetRewardListPop Prototypes => getWidget<UIGetRewardListPop>()!;

    /// <summary>Shows them all. Before that each hero among them has the stage alone.</summary>
    /// <param name="beside">What a click beside them does once it has closed them.</param>
    public static void Show(List<TypIDVal> rewards, Action? beside = null)
    {
        int[] heroes = [.. rewards.Where(reward => reward.typ == AssetType.HeroReward).Select(hero => hero.ID)];
        if (heroes is [var first, ..]) ShowHero(first, Priority.High);

        // What waits goes right beneath the hero who is shown, so the last comes first.
        Open<UIGetRewardList>(
            new UIGetRewardListData { rewards = rewards, beside = beside }, heroes is [] ? Priority.High : Priority.Normal);
        foreach (int hero in heroes.Skip(1).Reverse()) ShowHero(hero, Priority.Normal);

        void ShowHero(int id, Priority priority) => Open<UIChapterAwardPopHero>(new UIChapterAwardDataHero { heroId = id }, priority);

        // A panel that the click is to reach must stay in sight.
        void Open<T>(PopupData data, Priority priority) where T : BasePopup
        {
            if (beside == null)
                PopupManager.I.ShowPanel<T>(data, priority: priority);
            else
                PopupManager.I.ShowDialog<T>(data, priority: priority);
        }
    }

    /// <summary>Who has many prizes to claim closes the last one's popup and claims the next with one click beside it.</summary>
    /// <param name="claims">Whether that button claims something now.</param>
    public static Action ClaimNext(Func<SceneObject, bool> claims) => () =>
    {
        if (UIHelper.IsPointerOverUIObject() is not [var top, ..]) return;

        var button = UIInput.Nearest<IClickHandler>(top);
        if (button == null || !claims(button)) return;

        PointerData click = new() { Position = Input.Pointer, Pressed = button, Hit = top };
        UIInput.Send<IClickHandler>(button, handler => handler.OnPointerClick(click));
    };

    public void OnClickOk()
    {
        if (data.isShowBag)
            FlyIntoBag();
        else
            Close();
    }

    /// <summary>Sends the rewards into the bag, which closes when all have arrived.</summary>
    void FlyIntoBag()
    {
        int underWay = shown.Count;
        FlyShown(bagBtnTemplate.Transform, Arrive);
        rootObj.Active = false;
        bagBtnTemplate.SceneObject.Active = true;
        Tween.Run(bagBtnTemplate, LongestFlight, _ => { }).Unscaled().OnEnd(CloseBag);

        void Arrive()
        {
            UIActionMgr.RunAction(bagBtnTemplate.SceneObject, UIActionCreator.ButtonReleaseAction(Vector3.One));
            underWay--;
            if (underWay == 0) CloseBag();
        }
    }

    protected override void OnLoad()
    {
        okButton.OnClick(OnClickOk);
        sceneObject.Child("Beside").OnClick(OnClickBeside);
    }

    void OnClickBeside()
    {
        if (!rootObj.Active || HasJustCome) return;

        OnClickOk();
        data.beside?.Invoke();
    }

    protected override void OnShown()
    {
        data = Data as UIGetRewardListData ?? new();
        GameAudio.PlayAudioInQ5R8(AudioID.RewardCommonPopUp);
        rootObj.Active = true;
        bagBtnTemplate.SceneObject.Active = false;
        bagBtnTemplate.Alpha = 1;
        isBagClosing = false;

        ShowRewards();
        Place();
    }

    void ShowRewards()
    {
        List<TypIDVal> rewards = data.rewards ?? [];
        if (data.isMergeReward) rewards = UIHelper.FormtRewards(rewards);
        TypIDVal[] cells = [.. rewards.SelectMany(reward => Enumerable.Repeat(reward, CellsFor(reward)))];

        bool isUseScrollView = cells.Length > MostInGrid;
        rewardItemParent.rootObj.Active = !isUseScrollView;
        scrollView.SceneObject.Active = isUseScrollView;
        var grid = isUseScrollView ? scrollViewGrid : rewardItemParent;
        grid.ShowCounters(data.keyItemCount, data.expItemCount);

        foreach (var (_, cell) in itemObjList) cell.Active = false;
        shown.Clear();
        known = [.. data.heroes];
        foreach (var reward in cells)
        {
            float delay = PanelSeconds + Math.Min(shown.Count, MostInGrid) * CellPause;
            shown.Add((reward, AddCell(grid.rootObj, reward, delay)));
        }
    }

    protected override void OnHidden()
    {
        Tween.KillAll(bagBtnTemplate);
        foreach (var (_, cell) in shown) Tween.KillAll(cell.Transform);
        isBagClosing = true;
        if (!data.flyAssets || data.isShowBag || shown.Count == 0) return;

        GameAudio.PlayAudioInQ5R8(AudioConst.COIN_FLY);
        FlyShown();
        shown.Clear();
    }

    /// <summary>Asks the request itself, since several can be cleared together, and each has a caller who waits.</summary>
    protected override void OnClosed()
    {
        if (Data is not UIGetRewardListData { callBack: { } due } request) return;

        request.callBack = null;
        due();
    }

    /// <summary>Soldiers never share a cell.</summary>
    static int CellsFor(TypIDVal reward) => reward.typ == ConfigID.soldierTyp ? (int)reward.val : 1;

    /// <summary>Puts the panel into the middle, or into that half of the screen where the player has not just clicked.</summary>
    void Place()
    {
        var panel = rootObj.RectTransform;
        panel.LayoutNow();
        panel.AnchoredPosition = default;
        if (data.beside == null) return;

        float room = Math.Max(0, (Screen.Units.Y - panel.Size.Y) / 2 - Rim);
        bool hasClickedBelow = Input.Pointer.Y < Screen.Height / 2f;
        panel.AnchoredPosition = new(0, hasClickedBelow ? room : -room);
    }

    /// <summary>Lets a cell spring up after a pause, with a sound.</summary>
    internal static void PopIn(SceneObject cell, float delay)
    {
        Tween.KillAll(cell.Transform);
        cell.Transform.LocalScale = Vector3.Zero;
        var pause = Tween.Pause(delay).OnEnd(() => GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_BAR_UPGRADE1));
        Tween.Chain(pause, Tween.Scale(cell.Transform, Vector3.One, CellSeconds).Ease(Ease.OutBack)).Unscaled();
    }

    /// <summary>Sends off each reward from its cell, but those of a long list, most of which are out of sight, from its middle.</summary>
    void FlyShown(Transform? end = null, Action? onArrival = null)
    {
        bool isLong = shown.Count > MostInGrid;
        foreach (var (reward, cell) in shown)
        {
            var start = isLong ? rootObj.Transform : cell.Transform;
            UIHelper.ShowFlyEffect([reward], start, end, onArrival);
        }
    }

    SceneObject AddCell(SceneObject container, TypIDVal reward, float delay)
    {
        var prototype = reward.typ switch
        {
            AssetType.HeroReward => Prototypes.GoItemHero,
            ConfigID.soldierTyp => Prototypes.GoItemArmy,
            _ => Prototypes.GoItem,
        };
        var cell = TakeCell(prototype, container);

        var card = cell.Children[0];
        switch (reward.typ)
        {
            case AssetType.HeroReward:
                UIHeroNewUtils.SetHeroItemData(card, HeroOf(reward.ID));
                break;
            case ConfigID.soldierTyp:
                UIItemUtils.SetArmy(card, reward.ID);
                break;
            default:
                ShowItem(WidgetOf(card), reward, delay);
                break;
        }

        PopIn(cell, delay);
        return cell;
    }

    /// <summary>A cell of that kind that isn't in use, or a new one, at the end of the container.</summary>
    SceneObject TakeCell(SceneObject prototype, SceneObject container)
    {
        var cell = itemObjList.Find(kept => kept.Prototype == prototype && !kept.Cell.Active).Cell;
        if (cell == null)
        {
            cell = prototype.Clone(container);
            itemObjList.Add((prototype, cell));
        }

        cell.SetParent(container, keepPlace: false);
        cell.SiblingIndex = int.MaxValue;
        cell.Active = true;
        return cell;
    }

    /// <summary>A reward names only his row, which several may share.</summary>
    HeroData HeroOf(int row)
    {
        if (known.Find(hero => hero.ModelId == row) is not { } hero) return HeroGameData.I.GetNewcomer(row);

        known.Remove(hero);
        return hero;
    }

    static void ShowItem(BagItemNewWidget item, TypIDVal reward, float delay)
    {
        Tween.KillAll(item.rootObj);
        item.SetData(reward);
        item.RunUpCount(reward, CountSeconds, delay);
    }

    BagItemNewWidget WidgetOf(SceneObject card) => widgetDic.GetOrAdd(card, static card => new(card));

    void CloseBag()
    {
        if (isBagClosing) return;

        isBagClosing = true;
        Tween.Fade(bagBtnTemplate, 0, BagFadeSeconds).Unscaled().OnEnd(() => Close());
    }

    /// <summary>The room for the cells, which begins with the two counters.</summary>
    sealed class RewardGrid(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("KeyItem")] SceneObject keys;
        [PopupField("KeyItem/OwnFront")] Text keyCount;
        [PopupField("ExpItem")] SceneObject experience;
        [PopupField("ExpItem/OwnFront")] Text experienceCount;

        public void ShowCounters(int keyItemCount, int expItemCount)
        {
            keys.Active = keyItemCount > 0;
            keyCount.Value = $"x{keyItemCount}";
            experience.Active = expItemCount > 0;
            experienceCount.Value = $"x{expItemCount}";
        }
    }
}
