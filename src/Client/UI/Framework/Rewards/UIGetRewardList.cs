namespace UI;

public sealed class UIGetRewardListData : PopupData
{
    public List<TypIDVal>? rewards;

    /// <summary>Keys and experience of an alliance gift; each is shown when above 0.</summary>
    public int keyItemCount, expItemCount;

    /// <summary>The rewards fly to the main screen when the popup closes.</summary>
    public bool flyAssets = true;

    /// <summary>They fly into a bag instead, and the popup closes after that.</summary>
    public bool isShowBag;

    public bool isMergeReward = true;

    /// <summary>Runs once, when the popup has closed.</summary>
    public Action? callBack;
}

/// <summary>The prototypes of the cells.</summary>
public sealed class UIGetRewardListPop : UIWidget
{
    public SceneObject GoItemArmy = null!, GoItemHero = null!, GoItem = null!;
}

/// <summary>Shows what the player has received.</summary>
[Popup("Public/UIWinRewardGrid")]
public sealed class UIGetRewardList : HistoricPopup
{
    const int RewardSound = 15220072, MostInRow = 4, MostInGrid = 12;
    const float CellPause = .04f, CellSeconds = .25f, BagFadeSeconds = .5f;

    /// <summary>The bag waits no longer than this, also for rewards that don't fly to it.</summary>
    const float LongestFlight = 2.5f;

    [PopupField("Root")] SceneObject rootObj;
    [PopupField("BagBtn")] CanvasGroup bag;
    [PopupField("Root/Grid")] SceneObject grid;
    [PopupField("Root/ScrollView")] ScrollArea scrollView;
    [PopupField("Root/ScrollView/View/Grid")] SceneObject scrollViewGrid;
    [PopupField("Root/Button/Btn")] SceneObject okButton;

    /// <summary>All cells made so far, by their prototype.</summary>
    readonly List<(SceneObject Prototype, SceneObject Cell)> cells = [];
    UIGetRewardListData data = new();
    bool isBagClosing;

    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    UIGetRewardListPop Prototypes => getWidget<UIGetRewardListPop>()!;

    public void OnClickOk()
    {
        if (!data.isShowBag)
        {
            Close();
            return;
        }

        rootObj.Active = false;
        bag.SceneObject.Active = true;
        UIHelper.ShowFlyEffect(data.rewards, null, bag.Transform, CloseBag);
        Tween.Run(bag, LongestFlight, _ => { }).Unscaled().OnEnd(CloseBag);
    }

    protected override void OnLoad() => okButton.OnClick(OnClickOk);

    protected override void OnShown()
    {
        data = Data as UIGetRewardListData ?? new();
        GameAudio.PlayAudioInQ5R8(RewardSound);
        (rootObj.Active, bag.SceneObject.Active, bag.Alpha, isBagClosing) = (true, false, 1, false);

        var rewards = data.isMergeReward ? UIHelper.FormtRewards(data.rewards ?? []) : data.rewards ?? [];
        List<TypIDVal> shown = [.. rewards.SelectMany(reward => Enumerable.Repeat(reward, reward.typ == "formasoldier" ? (int)reward.val : 1))];
        bool scrolls = shown.Count > MostInGrid;
        (grid.Active, scrollView.SceneObject.Active) = (!scrolls, scrolls);
        var container = scrolls ? scrollViewGrid : grid;
        ShowCounter(container.Child("KeyItem"), data.keyItemCount);
        ShowCounter(container.Child("ExpItem"), data.expItemCount);

        foreach (var (_, cell) in cells) cell.Active = false;
        for (int i = 0; i < shown.Count; i++) PopIn(AddCell(container, shown[i]), Math.Min(i, MostInGrid) * CellPause);
        container.Get<LayoutGroup>().Columns = Math.Clamp(container.Children.Count(cell => cell.Active), 1, MostInRow);
        if (scrolls) scrollView.Content.AnchoredPosition = Vector2.Zero;
    }

    protected override void OnHidden()
    {
        Tween.KillAll(bag);
        isBagClosing = true;
        if (data is not { flyAssets: true, isShowBag: false, rewards.Count: > 0 }) return;

        GameAudio.PlayAudioInQ5R8(AudioConst.COIN_FLY);
        UIHelper.ShowFlyEffect(data.rewards);
    }

    protected override void OnCloseComplete()
    {
        base.OnCloseComplete();
        var due = data.callBack;
        data.callBack = null;
        due?.Invoke();
    }

    /// <summary>Lets a cell spring up after a pause.</summary>
    internal static void PopIn(SceneObject cell, float delay)
    {
        Tween.KillAll(cell.Transform);
        cell.Transform.LocalScale = Vector3.Zero;
        Tween.Scale(cell.Transform, Vector3.One, CellSeconds).Ease(Ease.OutBack).Delay(delay).Unscaled();
    }

    static void ShowCounter(SceneObject counter, int count)
    {
        counter.Active = count > 0;
        counter.Get<Text>("OwnFront").Value = $"x{count}";
    }

    SceneObject AddCell(SceneObject container, TypIDVal reward)
    {
        var prototype = reward.typ switch { "hero_reward" => Prototypes.GoItemHero, "formasoldier" => Prototypes.GoItemArmy, _ => Prototypes.GoItem };
        var cell = cells.Find(kept => kept.Prototype == prototype && !kept.Cell.Active).Cell;
        if (cell == null) cells.Add((prototype, cell = prototype.Clone(container)));
        cell.SetParent(container, keepPlace: false);
        cell.SiblingIndex = int.MaxValue;
        cell.Active = true;

        var card = cell.Children[0];
        switch (reward.typ)
        {
            case "hero_reward": UIHeroNewUtils.SetHeroItemData(card, reward.ID); break;
            case "formasoldier": UIItemUtils.SetArmy(card, reward.ID); break;
            default: new BagItemNewWidget(card).SetData(reward); break;
        }
        return cell;
    }

    void CloseBag()
    {
        if (isBagClosing) return;

        isBagClosing = true;
        Tween.Fade(bag, 0, BagFadeSeconds).Unscaled().OnEnd(() => Close());
    }
}
