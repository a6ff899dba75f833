namespace Dizi.UIComponent;

/// <summary>Handles the cards of a list when the player taps, lifts or drags them.</summary>
public interface ICardDragTarget
{
    void FormationBagEnterDragMode(UIDrag card);
    void FormationBagDrag(Vector2 pointer);
    void FormationBagDragEnd(Vector2 pointer);

    /// <summary>Called after a card was lifted, even if it wasn't dropped anywhere.</summary>
    void FormationBagExitDragMode();
    void FormationBagClick(UIDrag card);
}

/// <summary>
/// Belongs to a card in a vertical list. Distinguishes between a tap, a scroll and a lift. The card is lifted if the player holds it, or
/// drags it sideways or out of the list. If the list can't be scrolled, any drag lifts it.
/// </summary>
public sealed class UIDrag : Component, IPressHandler, IDragHandler
{
    public ScrollArea? scrollRect;

    /// <summary>Seconds for which the player must hold a card to lift it.</summary>
    public float enterDragModeTime = .25f;

    ICardDragTarget? target;
    Vector2 scrolledAtPress;
    bool isLifted, isDragBegan;
    int dragModeTimer;

    /// <summary>The card's index in the list.</summary>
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
        Drop();
    }

    public void OnPointerUp(PointerData data)
    {
        NTimer.Destroy(dragModeTimer);
        if (!isDragBegan) EndPress();
        TerrainMgr.I.RefreshIdleFocus();
    }

    // A hidden card is no longer notified when the pointer is released.
    protected override void OnDisable()
    {
        NTimer.Destroy(dragModeTimer);
        if (isLifted)
            Drop();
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
            Drop();
        else
            target?.FormationBagClick(this);
    }

    void Drop()
    {
        if (!isLifted) return;

        isLifted = false;
        target?.FormationBagExitDragMode();
    }
}
