using System.Numerics;

namespace Platform;

public interface IPressHandler
{
    void OnPointerDown(PointerData data);
    void OnPointerUp(PointerData data);
}

public interface IClickHandler
{
    void OnPointerClick(PointerData data);
}

public interface IExitHandler
{
    void OnPointerExit(PointerData data);
}

public interface IDropHandler
{
    void OnDrop(PointerData data);
}

public interface IScrollHandler
{
    void OnScroll(PointerData data);
}

public interface ISelectHandler
{
    void OnSelect(PointerData? data);
    void OnDeselect(PointerData? data);
}

public interface IDragHandler
{
    bool TakesDrag => true;
    void OnBeginDrag(PointerData data);
    void OnDrag(PointerData data);
    void OnEndDrag(PointerData data);
}

/// <summary>False: touches pass through.</summary>
public interface IHitFilter
{
    bool IsHit(Vector2 screenPoint, Camera? camera);
}
