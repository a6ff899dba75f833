namespace UI;

/// <summary>Part of an event: the page itself or its banner.</summary>
public abstract class UIActivityModule(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>True from <see cref="Show"/> to <see cref="Hide"/>.</summary>
    public bool isShow { get; private set; }

    /// <summary>The event that the part belongs to.</summary>
    protected Activity ActivityData { get; private set; } = null!;

    protected long ActId => ActivityData.Id;

    protected static ActivityGameData Data => ActivityGameData.I;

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

    /// <summary>Called once per frame while the event is selected.</summary>
    public virtual void Update(float deltaTime) { }

    protected abstract void Take(ActivityModule moduleData);

    /// <summary>Called each time the part is shown, before it is filled.</summary>
    protected virtual void OnOpened() { }

    protected abstract void OnRefresh();

    /// <summary>Called each time the part is shown, after it has been filled.</summary>
    protected virtual void OnFirstFilled() { }

    /// <summary>Called when the screen's layout changes while the event is selected.</summary>
    protected virtual void OnArranged() { }

    protected virtual void OnHide() { }

    /// <summary>Whether the button currently claims something.</summary>
    protected virtual bool IsClaimButton(SceneObject button) => button.Name == EventTaskLine.ClaimButton;

    /// <summary>Progress from one step to the next, from 0 to 1.</summary>
    protected static float StepProgress(int reached, int from, int to) => Math.Clamp((reached - from) / (float)(to - from), 0, 1);

    protected void ShowRewards(List<TypIDVal> rewards)
    {
        if (rewards is not []) UIGetRewardList.Show(rewards, onClickOutside: UIGetRewardList.ClaimNext(IsClaimButton));
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnScreenArranged()
    {
        if (isShow) OnArranged();
    }

    /// <summary>Shows one cell per reward, using the first cell as the template.</summary>
    internal static void FillRewards(SceneObject content, IReadOnlyList<TypIDVal> rewards) =>
        UIHelper.FillList(content, rewards, (cell, reward) => new ItemNewWidget(cell).SetData(reward));

    /// <summary>Fills a fixed number of cells and hides the unused ones.</summary>
    internal static void FillCells(IEnumerable<SceneObject> cells, IReadOnlyList<TypIDVal> rewards) =>
        UIHelper.FillSlots(cells, rewards, (cell, reward) => new ItemNewWidget(cell).SetData(reward));
}

/// <summary>Part of an event that shows one type of module.</summary>
public abstract class UIActivityModule<T>(SceneObject root) : UIActivityModule(root) where T : ActivityModule
{
    protected T data { get; private set; } = null!;

    protected sealed override void Take(ActivityModule moduleData) => data = (T)moduleData;
}
