namespace UI;

/// <summary>A window outside the window manager. It plays once with its data and then hides.</summary>
public abstract class EffectWindow(UIData data) : UIBase(data)
{
    /// <summary>Milliseconds since the start.</summary>
    float timer;

    public override bool SyncLoad => true;
    public override bool IsPopup => true;
    public override bool UseDefaultUIRoot => false;
    public override ESortingOrder SortingOrder => ESortingOrder.CommonTopUi;

    public bool Used => Showed;

    public void ResetData(UIData data)
    {
        ResetInitData(data);
        IconShow();
    }

    public void IconShow() => Show();

    public void IconHide() => Hide(isClearAll: true);

    /// <summary>Shows the state at a time in milliseconds; false when it is over.</summary>
    protected abstract bool Play(float time);

    protected Vector2 ToLocal(Vector3 worldPoint) => rectTransform.ToLocal(worldPoint).XY;

    protected override void OnShown()
    {
        timer = 0;
        UpdateEnable = true;
        rectTransform.LayoutNow();
        Refresh();
    }

    protected override void Update(float deltaTime)
    {
        timer += 1000 * deltaTime;
        if (sceneObject == null || !Play(timer)) IconHide();
    }
}
