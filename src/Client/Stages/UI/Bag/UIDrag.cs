namespace Dizi.UIComponent;

/// <summary>What a list does with the cards that the player taps, lifts and drags.</summary>
public interface ICardDragTarget
{
    void FormationBagEnterDragMode(UIDrag card);
    void FormationBagDrag(Vector2 pointer);
    void FormationBagDragEnd(Vector2 pointer);

    /// <summary>Follows every lift, whether or not the card was dropped anywhere.</summary>
    void FormationBagExitDragMode();
    void FormationBagClick(UIDrag card);
}

/// <summary>
/// On a card of an upright list: tells a tap, a scroll and a lift apart. The card lifts when it is held, pulled sideways or out of
/// the list, or when the list has nothing to scroll.
/// </summary>
public sealed class UIDrag : Component, IPressHandler, IDragHandler
{
    public ScrollArea? scrollRect;

    /// <summary>Seconds.</summary>
    public float enterDragModeTime = .25f;

    ICardDragTarget? target;
    Vector2 scrolledAtPress;
    bool isLifted, isDragBegan;
    int dragModeTimer;

    /// <summary>The card's place in the list, from 0.</summary>
    public int Index { get; private set; }

    public int ArmyId { get; private set; }

    /// <summary>A hero's id, or a soldier's army id.</summary>
    public long Id { get; private set; }

    public void Init(ICardDragTarget list, int index, int armyId, long id)
    {
        target = list;
        Index = index;
        ArmyId = armyId;
        Id = id;
        Enabled = true;
    }

    public void OnPointerDown(PointerData data)
    {
        isLifted = false;
        isDragBegan = false;
        scrolledAtPress = scrollRect.Alive?.Content.AnchoredPosition ?? default;
        NTimer.Destroy(dragModeTimer);
        dragModeTimer = NTimer.CountDown(enterDragModeTime, Lift);
        TerrainMgr.I.HideAllIdleFocus();
    }

    public void OnBeginDrag(PointerData data)
    {
        isDragBegan = true;
        NTimer.Destroy(dragModeTimer);
        if (isLifted) return;

        var pull = Vector2.Abs(data.Position - data.PressPosition);
        bool isPulledSideways = pull.X > pull.Y;
        if (scrollRect == null || isPulledSideways || scrollRect.Content.Size.Y <= scrollRect.RectTransform.Size.Y)
            Lift();
        else
            scrollRect.OnBeginDrag(data);
    }

    public void OnDrag(PointerData data)
    {
        if (!isLifted && !IsOverList(data))
        {
            scrollRect!.OnEndDrag(data);
            scrollRect.Stop();
            scrollRect.Content.AnchoredPosition = scrolledAtPress;
            Lift();
        }

        if (isLifted)
            target?.FormationBagDrag(data.Position);
        else
            scrollRect!.OnDrag(data);
    }

    public void OnEndDrag(PointerData data)
    {
        if (isLifted)
            target?.FormationBagDragEnd(data.Position);
        else
            scrollRect.Alive?.OnEndDrag(data);
        PutDown();
    }

    public void OnPointerUp(PointerData data)
    {
        NTimer.Destroy(dragModeTimer);
        if (!isDragBegan) EndPress();
        TerrainMgr.I.RefreshIdleFocus();
    }

    // A hidden card hears of no release any more.
    protected override void OnDisable()
    {
        NTimer.Destroy(dragModeTimer);
        if (isLifted)
            PutDown();
        else if (isDragBegan)
            scrollRect.Alive?.OnEndDrag(new PointerData());
    }

    bool IsOverList(PointerData data) =>
        scrollRect!.RectTransform.ScreenToLocal(data.Position, data.Camera, out var local) && scrollRect.RectTransform.Rect.Contains(local);

    void Lift()
    {
        isLifted = true;
        target?.FormationBagEnterDragMode(this);
    }

    /// <summary>Ends a press without a drag: a tap, or a card that was only held.</summary>
    void EndPress()
    {
        if (isLifted)
            PutDown();
        else
            target?.FormationBagClick(this);
    }

    void PutDown()
    {
        if (!isLifted) return;

        isLifted = false;
        target?.FormationBagExitDragMode();
    }
}
