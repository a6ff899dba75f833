namespace UI;

public sealed class UIGetRewardListData : PopupData
{
    public List<TypIDVal>? rewards;

    /// <summary>The heroes to show for the hero rewards. If one is missing, the player's latest hero of that kind is shown.</summary>
    public List<HeroData> heroes = [];

    /// <summary>Keys and experience from an alliance gift. Each is only shown if it is above 0.</summary>
    public int keyItemCount, expItemCount;

    /// <summary>Whether the rewards fly to the main screen when the popup closes.</summary>
    public bool flyAssets = true;

    /// <summary>Whether the rewards fly into a bag inside the popup, which closes afterwards.</summary>
    public bool isShowBag;

    /// <summary>Whether identical rewards are added up. Soldiers and heroes still have a cell each.</summary>
    public bool isMergeReward = true;

    /// <summary>Runs once, when the popup has closed.</summary>
    public Action? callBack;

    /// <summary>Runs after a click outside the popup. If this is set, the popup avoids the area around the pointer.</summary>
    public Action? beside;
}

/// <summary>The prototypes of the cells of <see cref="UIGetRewardList"/>.</summary>
public sealed class UIGetRewardListPop : UIWidget
{
    public SceneObject GoItemArmy, GoItemHero, GoItem;
}

/// <summary>Shows the rewards that the player has received.</summary>
[Popup("Public/UIWinRewardGrid", IsNews = true)]
public sealed partial class UIGetRewardList : HistoricPopup
{
    /// <summary>Free space above and below the popup, in units. Keeps the resource bar visible, into which the rewards fly.</summary>
    const float Rim = 210;

    [PopupField("Root")] SceneObject rootObj;
    [PopupField("Root/Button/Btn")] SceneObject okButton;
    [PopupField("BagBtn")] RewardBag bag;

    UIGetRewardListData data = new();

    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    /// <summary>Shows all rewards. Before that, each hero among them is shown separately.</summary>
    /// <param name="onClickOutside">Runs after a click outside the list of rewards.</param>
    public static void Show(List<TypIDVal> rewards, Action? onClickOutside = null)
    {
        int[] heroes = [.. rewards.Where(reward => reward.typ == AssetType.HeroReward).Select(hero => hero.ID)];
        if (heroes is [var first, ..]) ShowHero(first, Priority.High);

        // A waiting popup is inserted right below the hero that is shown, so add the last one first.
        Open<UIGetRewardList>(
            new UIGetRewardListData { rewards = rewards, beside = onClickOutside }, heroes is [] ? Priority.High : Priority.Normal);
        foreach (int hero in heroes.Skip(1).Reverse()) ShowHero(hero, Priority.Normal);

        void ShowHero(int id, Priority priority) => Open<UIChapterAwardPopHero>(new UIChapterAwardDataHero { heroId = id }, priority);

        // If the click has to reach a panel, that panel must stay visible, so open a dialog instead of another panel.
        void Open<T>(PopupData data, Priority priority) where T : BasePopup
        {
            if (onClickOutside == null)
                PopupManager.I.ShowPanel<T>(data, priority: priority);
            else
                PopupManager.I.ShowDialog<T>(data, priority: priority);
        }
    }

    /// <summary>For claiming several rewards in a row: a single click outside the popup closes it and claims the next reward.</summary>
    /// <param name="claims">Whether the button currently claims something.</param>
    public static Action ClaimNext(Func<SceneObject, bool> claims) => () =>
    {
        if (UIHelper.IsPointerOverUIObject() is not [var top, ..]) return;

        var button = Receivers.Nearest<IClickHandler>(top);
        if (button == null || !claims(button)) return;

        PointerData click = new() { Position = Input.Pointer, Pressed = button, Hit = top };
        Receivers.Send<IClickHandler>(button, handler => handler.OnPointerClick(click));
    };

    public void OnClickOk()
    {
        if (data.isShowBag)
            FlyIntoBag();
        else
            Close();
    }

    /// <summary>Sends the rewards into the bag. The popup closes when that does.</summary>
    void FlyIntoBag()
    {
        FlyShown(bag.rootObj.Transform, bag.Open(shown.Count, () => Close()));
        rootObj.Active = false;
    }

    protected override void OnLoad()
    {
        okButton.OnClick(OnClickOk);
        sceneObject.Child("Beside").OnClick(OnOutsideClick);
    }

    void OnOutsideClick()
    {
        if (!rootObj.Active || HasJustOpened) return;

        OnClickOk();
        data.beside?.Invoke();
    }

    protected override void OnShown()
    {
        data = Data as UIGetRewardListData ?? new();
        GameAudio.PlayAudioInQ5R8(AudioID.RewardCommonPopUp);
        rootObj.Active = true;
        bag.Hide();
        ShowRewards();
        Place();
    }

    protected override void OnHidden()
    {
        bag.Clear();
        foreach (var (_, cell) in shown) Tween.KillAll(cell.Transform);
        if (!data.flyAssets || data.isShowBag || shown.Count == 0) return;

        GameAudio.PlayAudioInQ5R8(AudioConst.COIN_FLY);
        FlyShown();
        shown.Clear();
    }

    /// <summary>
    /// Uses the callback of the request itself, since several requests can be cleared at once and each caller is waiting.
    /// </summary>
    protected override void OnClosed()
    {
        if (Data is not UIGetRewardListData { callBack: { } due } request) return;

        request.callBack = null;
        due();
    }

    /// <summary>
    /// Centres the panel or, if clicks outside it have an action, moves it to the half of the screen that wasn't clicked.
    /// </summary>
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

    /// <summary>The bag into which rewards fly. It closes when all have arrived, or after a timeout.</summary>
    sealed class RewardBag(SceneObject root) : UIWidgetBase(root)
    {
        const float FadeSeconds = .5f;

        /// <summary>Timeout in seconds, needed for rewards that don't fly to the bag.</summary>
        const float MaxFlightSeconds = 2.5f;

        [PopupField("")] CanvasGroup look;

        /// <summary>Null while the bag is closed or closing.</summary>
        Action? onClosed;

        /// <summary>Opens the bag for a number of rewards. The returned action must be called whenever one arrives.</summary>
        public Action Open(int rewards, Action then)
        {
            onClosed = then;
            rootObj.Active = true;
            Tween.Run(look, MaxFlightSeconds, _ => { }).Unscaled().OnEnd(Close);
            return OnArrived;

            void OnArrived()
            {
                UIActionMgr.RunAction(rootObj, UIActionCreator.ButtonReleaseAction(Vector3.One));
                rewards--;
                if (rewards == 0) Close();
            }
        }

        public void Hide()
        {
            rootObj.Active = false;
            look.Alpha = 1;
        }

        /// <summary>Stops waiting for rewards, without changing the bag's appearance.</summary>
        public override void Clear()
        {
            Tween.KillAll(look);
            onClosed = null;
        }

        void Close()
        {
            if (onClosed is not { } then) return;

            onClosed = null;
            Tween.Fade(look, 0, FadeSeconds).Unscaled().OnEnd(then);
        }
    }
}
