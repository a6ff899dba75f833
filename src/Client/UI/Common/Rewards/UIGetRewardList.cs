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
public sealed partial class UIGetRewardList : HistoricPopup
{
    /// <summary>What stays free above and below it, in units: the purse, into which prizes fly, must be in sight.</summary>
    const float Rim = 210;

    [PopupField("Root")] SceneObject rootObj;
    [PopupField("Root/Button/Btn")] SceneObject okButton;
    [PopupField("BagBtn")] RewardBag bag;

    UIGetRewardListData data = new();

    public override PopupOverlayType OverlayType => PopupOverlayType.None;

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

    /// <summary>For many prizes in a row: one click beside the last one's popup closes it and claims the next.</summary>
    /// <param name="claims">Whether that button claims something now.</param>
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

    /// <summary>Asks the request itself, since several can be cleared together, and each has a caller who waits.</summary>
    protected override void OnClosed()
    {
        if (Data is not UIGetRewardListData { callBack: { } due } request) return;

        request.callBack = null;
        due();
    }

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

    /// <summary>The bag into which rewards fly. It closes when all have arrived, or when they are overdue.</summary>
    sealed class RewardBag(SceneObject root) : UIWidgetBase(root)
    {
        const float FadeSeconds = .5f;

        /// <summary>It waits no longer than this, even for rewards that don't fly to it.</summary>
        const float LongestFlight = 2.5f;

        [PopupField("")] CanvasGroup look;

        /// <summary>Null while it is closed or closing.</summary>
        Action? onClosed;

        /// <summary>Opens for that many rewards, each of which calls the given action when it arrives.</summary>
        public Action Open(int rewards, Action then)
        {
            onClosed = then;
            rootObj.Active = true;
            Tween.Run(look, LongestFlight, _ => { }).Unscaled().OnEnd(Close);
            return Arrive;

            void Arrive()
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

        /// <summary>Waits for nothing any more, and stays as it looks.</summary>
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
