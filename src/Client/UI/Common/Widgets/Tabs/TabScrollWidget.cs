namespace UI;

/// <summary>Any number of tabs in a list.</summary>
public class TabScrollWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("", mandatory: false)] SkelnLoopListView? loopListView;

    readonly Dictionary<SceneObject, TabScrollItemWidget> widgetItem = [];

    public void SetData(IReadOnlyList<TabScrollData>? data)
    {
        if (data == null) return;

        loopListView.Alive?.SetRows(data, (row, tab) => WidgetOf(row).SetData(tab));
    }

    public override void Clear()
    {
        foreach (var widget in widgetItem.Values) widget.Clear();
        widgetItem.Clear();
    }

    TabScrollItemWidget WidgetOf(SceneObject row) => widgetItem.GetOrAdd(row, static added => new(added));
}

/// <summary>A tab of a list: on, off, or grey when it can't be chosen.</summary>
public class TabScrollItemWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("Off", mandatory: false)] SceneObject? offObj;
    [PopupField("On", mandatory: false)] SceneObject? onObj;
    [PopupField("Gery", mandatory: false)] SceneObject? greyObj;

    BaseBtnWidget? btn;

    public void SetTabText(string desc) => UITabWidget.SetCaption(rootObj, desc);

    public void SetData(TabScrollData? data)
    {
        if (data == null) return;

        SetTabText(data.desc);
        greyObj.Alive?.Active = !data.canClick;
        Show(data.show, data.canClick);
        btn?.SetRedData(data.red && data.canClick);
        btn?.SetBtnClickCallBack(() =>
        {
            data.callBack?.Invoke(data.canClick);
            if (data.canClick) Choose(true);
        });
    }

    public void SetData(bool isShow, int redCount, Action<bool>? clickCallBack)
    {
        Show(isShow, canClick: true);
        btn?.SetBtnClickCallBack(() =>
        {
            clickCallBack?.Invoke(true);
            Choose(true);
        });
    }

    public override void Clear() => EventMgr.UnregisterEvent(TEventType.CommonTabClick, this);

    protected override void OnInit()
    {
        btn = new(rootObj);
        btn.SetClickFastTip(false);
        EventMgr.RegisterEvent(TEventType.CommonTabClick, () => Choose(false), this);
    }

    void Choose(bool chosen) => Show(chosen, canClick: greyObj.Alive?.Active != true);

    void Show(bool chosen, bool canClick)
    {
        onObj.Alive?.Active = chosen && canClick;
        offObj.Alive?.Active = !chosen && canClick;
    }
}
