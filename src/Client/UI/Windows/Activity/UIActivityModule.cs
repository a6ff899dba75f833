namespace UI;

/// <summary>A part of an event's page: the page itself or its banner. It is made with its nodes when the event is first shown.</summary>
public abstract class UIActivityModule(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>Whether the player sees it.</summary>
    public bool isShow { get; private set; }

    /// <summary>The event as it was last filled in.</summary>
    protected Activity ActivityData { get; private set; } = null!;

    protected long ActId => ActivityData.Id;

    protected static ActivityGameData Data => ActivityGameData.I;

    /// <summary>Called when the player turns to the event.</summary>
    public void Show(Activity curActivity, ActivityModule moduleData)
    {
        isShow = true;
        rootObj.Active = true;
        ActivityData = curActivity;
        Take(moduleData);
        OnOpened();
        OnRefresh();
        OnFirstFilled();
    }

    /// <summary>Called when something has changed while the event is in sight.</summary>
    public void Refresh(Activity curActivity, ActivityModule moduleData)
    {
        ActivityData = curActivity;
        Take(moduleData);
        OnRefresh();
    }

    public void Hide()
    {
        isShow = false;
        rootObj.Active = false;
        OnHide();
    }

    public virtual void UpdateSecond() { }

    /// <summary>Called every frame while the player sees it.</summary>
    public virtual void Update(float deltaTime) { }

    protected abstract void Take(ActivityModule moduleData);

    /// <summary>Called when the player has turned to the event, before the page is filled.</summary>
    protected virtual void OnOpened() { }

    protected abstract void OnRefresh();

    /// <summary>Called when the page has been filled for the first time since the player has turned to the event.</summary>
    protected virtual void OnFirstFilled() { }

    /// <summary>Called when the screen has got another shape before the player's eyes.</summary>
    protected virtual void OnArranged() { }

    protected virtual void OnHide() { }

    /// <summary>Whether that button claims something now.</summary>
    protected virtual bool Claims(SceneObject button) => button.Name == EventTaskLine.ClaimButton;

    /// <summary>How far the player has come from one step to the next, from 0 to 1.</summary>
    protected static float ShareOfWay(int reached, int from, int to) => Math.Clamp((reached - from) / (float)(to - from), 0, 1);

    protected void ShowRewards(List<TypIDVal> rewards)
    {
        if (rewards is not []) UIGetRewardList.Show(rewards, beside: UIGetRewardList.ClaimNext(Claims));
    }

    [PopupEvent(TEventType.ScreenArranged)]
    void OnScreenArranged()
    {
        if (isShow) OnArranged();
    }

    /// <summary>Shows one cell for each reward; the first is copied.</summary>
    internal static void FillRewards(SceneObject content, IReadOnlyList<TypIDVal> rewards) =>
        UIHelper.FillList(content, rewards, (cell, reward) => new ItemNewWidget(cell).SetData(reward));

    /// <summary>Fills a row whose number of cells is fixed. Those without a reward are hidden.</summary>
    internal static void FillCells(IEnumerable<SceneObject> cells, IReadOnlyList<TypIDVal> rewards) =>
        UIHelper.FillSlots(cells, rewards, (cell, reward) => new ItemNewWidget(cell).SetData(reward));
}

/// <summary>A part of an event's page that shows one kind of module.</summary>
public abstract class UIActivityModule<T>(SceneObject root) : UIActivityModule(root) where T : ActivityModule
{
    protected T data { get; private set; } = null!;

    protected sealed override void Take(ActivityModule moduleData) => data = (T)moduleData;
}
