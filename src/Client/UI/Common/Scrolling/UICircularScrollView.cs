namespace UIComponent;

public enum e_Direction { Horizontal, Vertical }

/// <summary>
/// Placed on the same node as a scroll area. A list of cells of equal size, of which only the visible ones have an object. Callbacks get
/// numbers starting at 1.
/// </summary>
public class UICircularScrollView : Component
{
    protected sealed class CellInfo(string name)
    {
        public string Name => name;
        public Vector2 pos;
        public SceneObject? obj;
    }

    public e_Direction m_Direction;

    /// <summary>Number of cells side by side, across the scroll direction.</summary>
    public int m_Row = 1;
    public float m_Spacing;

    /// <summary>Added to the template's height.</summary>
    public float m_CellOffset = 50;

    /// <summary>The template of a cell. Defaults to the content's first child.</summary>
    public SceneObject? m_CellSceneObject;

    /// <summary>Arrows to both ends of the list. Each is hidden while the list is near that end. No template has them.</summary>
    public SceneObject? m_PointingFirstArrow, m_PointingEndArrow;

    /// <summary>Whether each <see cref="ShowList(int, bool)"/> first recycles all objects. No template sets this.</summary>
    public bool m_IsClearList;

    protected RectTransform m_ContentRectTrans = null!;
    protected Vector2 m_CellSize;
    readonly Stack<SceneObject> poolsObj = [];
    readonly List<CellInfo> cellInfos = [];
    ScrollArea? scrollRect;
    Action<SceneObject, int>? funcCallBackFunc;

    protected bool IsVertical => m_Direction == e_Direction.Vertical;

    /// <summary>Distance from the start of the list.</summary>
    float ScrollOffset => MainAxisOf(m_ContentRectTrans.AnchoredPosition * new Vector2(-1, 1));

    /// <summary>Sets up the list once. Later calls only replace the callback that fills a cell.</summary>
    public void Init(Action<SceneObject, int>? callBack)
    {
        funcCallBackFunc = callBack;
        if (scrollRect != null) return;

        scrollRect = SceneObject.Get<ScrollArea>();
        m_ContentRectTrans = scrollRect.Content;
        m_CellSceneObject = m_CellSceneObject.Alive ?? m_ContentRectTrans.SceneObject.Children[0];
        RectTransform.LayoutNow();
        m_CellSize = PinToCorner(m_CellSceneObject.RectTransform) + new Vector2(0, m_CellOffset);
        m_CellSceneObject.Active = false;
        PinToCorner(m_ContentRectTrans);
        scrollRect.Changed += _ => UpdateCheck();
        ShowArrows();
    }

    /// <summary>
    /// Sets the number of cells side by side. Their total width and their proportions stay the same. The next <see cref="ShowList"/> fills
    /// them.
    /// </summary>
    public void SetColumns(int count)
    {
        if (count == m_Row) return;

        m_CellSize *= (float)m_Row / count;
        m_Row = count;
        foreach (var cell in cellInfos) Hide(cell);
        foreach (var idle in poolsObj) idle.Destroy();
        cellInfos.Clear();
        poolsObj.Clear();
        m_CellSceneObject!.RectTransform.Size = m_CellSize - new Vector2(0, m_CellOffset);
    }

    /// <summary>Fills all visible cells. If the count has changed, scrolls back to the start.</summary>
    /// <param name="keepPlace">Whether to keep the position instead, as far as the new length allows.</param>
    public void ShowList(int num, bool keepPlace = false)
    {
        SetLength(BlockLength(num));
        if (num != cellInfos.Count) ScrollTo(keepPlace ? ScrollOffset : 0);

        foreach (var cell in cellInfos.Skip(m_IsClearList ? 0 : num)) Hide(cell);
        if (num < cellInfos.Count) cellInfos.RemoveRange(num, cellInfos.Count - num);
        for (int i = cellInfos.Count; i < num; i++)
            cellInfos.Add(new CellInfo($"{i}") { pos = PositionOf(i, start: 0) });

        UpdateList();
        UpdateCheck();
    }

    /// <summary>Returns the object of the cell with this index, starting at 0; null while the cell isn't visible.</summary>
    public SceneObject? GetCellGO(int index) => cellInfos.ElementAtOrDefault(index)?.obj;

    /// <summary>Scrolls just far enough to show the complete cell with this index, starting at 0.</summary>
    public void Reveal(int index)
    {
        float start = BlockLength(index - index % m_Row);
        ScrollTo(Math.Min(start, Math.Max(ScrollOffset, start + MainAxisOf(m_CellSize - RectTransform.Size))));
        UpdateCheck();
    }

    /// <summary>Refills the visible cells.</summary>
    public void UpdateList()
    {
        for (int i = 1; i <= cellInfos.Count; i++) UpdateCell(i);
    }

    /// <param name="index">Counts from 1.</param>
    public void UpdateCell(int index)
    {
        if (cellInfos.ElementAtOrDefault(index - 1) is { } cell && cell.obj != null && !IsOutRange(cell.pos))
            funcCallBackFunc?.Invoke(cell.obj, index);
    }

    /// <summary>Gives objects to cells that have become visible, and recycles those of cells that have left the view.</summary>
    public virtual void UpdateCheck()
    {
        foreach (var cell in cellInfos)
            if (IsOutRange(cell.pos)) Hide(cell);
        for (int i = 0; i < cellInfos.Count; i++)
            if (ShowIfNew(cellInfos[i])) funcCallBackFunc?.Invoke(cellInfos[i].obj!, i + 1);
        ShowArrows();
    }

    public void DisposeAll() => funcCallBackFunc = null;

    protected override void OnResize()
    {
        if (scrollRect != null) UpdateCheck();
    }

    protected bool IsOutRange(Vector2 pos)
    {
        float fromRim = MainAxisOf((pos + m_ContentRectTrans.AnchoredPosition) * new Vector2(1, -1));
        return fromRim < -MainAxisOf(m_CellSize) || fromRim > MainAxisOf(RectTransform.Size);
    }

    /// <summary>Gives the cell an object if it has just become visible. Returns whether it must be filled.</summary>
    protected bool ShowIfNew(CellInfo cell)
    {
        if (cell.obj != null || IsOutRange(cell.pos)) return false;

        cell.obj = Take(poolsObj, m_CellSceneObject!);
        cell.obj.Name = cell.Name;
        cell.obj.RectTransform.AnchoredPosition = cell.pos;
        return true;
    }

    protected void Hide(CellInfo cell)
    {
        if (cell.obj != null) ReturnToPool(poolsObj, cell.obj);
        cell.obj = null;
    }

    protected SceneObject Take(Stack<SceneObject> pool, SceneObject template)
    {
        var cell = pool.TryPop(out var idle) ? idle : template.Clone(m_ContentRectTrans.SceneObject);
        cell.Transform.LocalScale = Vector3.One;
        cell.Active = true;
        return cell;
    }

    protected static void ReturnToPool(Stack<SceneObject> pool, SceneObject used)
    {
        used.Active = false;
        pool.Push(used);
    }

    protected float MainAxisOf(Vector2 size) => IsVertical ? size.Y : size.X;

    protected float BlockLength(int cells) => (MainAxisOf(m_CellSize) + m_Spacing) * ((cells + m_Row - 1) / m_Row);

    /// <summary>Returns the position of a cell in a block that starts at this distance along the list.</summary>
    protected Vector2 PositionOf(int index, float start)
    {
        var pitch = m_CellSize + new Vector2(m_Spacing);
        var (line, across) = Math.DivRem(index, m_Row);
        return IsVertical ? new(pitch.X * across, -start - pitch.Y * line) : new(start + pitch.X * line, -pitch.Y * across);
    }

    protected void SetLength(float length)
    {
        length = Math.Max(length, MainAxisOf(RectTransform.Size));
        m_ContentRectTrans.Size = IsVertical ? m_ContentRectTrans.Size with { Y = length } : m_ContentRectTrans.Size with { X = length };
    }

    /// <summary>Scrolls back if the list has become too short for the current position.</summary>
    protected void ClampToEnds() => ScrollTo(ScrollOffset);

    /// <summary>Makes positions relative to the top left corner of the parent. Returns the size.</summary>
    protected static Vector2 PinToCorner(RectTransform rect)
    {
        var size = rect.Size;
        var topLeft = new Vector2(0, 1);
        rect.AnchorMin = topLeft;
        rect.AnchorMax = topLeft;
        rect.Pivot = topLeft;
        rect.AnchoredPosition = Vector2.Zero;
        rect.Size = size;
        return size;
    }

    /// <summary>Scrolls to a position, but not beyond the ends of the list.</summary>
    void ScrollTo(float offset)
    {
        float maxOffset = Math.Max(0, MainAxisOf(m_ContentRectTrans.Size - RectTransform.Size));
        offset = Math.Clamp(offset, 0, maxOffset);
        m_ContentRectTrans.AnchoredPosition = IsVertical ? new(0, offset) : new(-offset, 0);
    }

    void ShowArrows()
    {
        bool scrolls = MainAxisOf(m_ContentRectTrans.Size - RectTransform.Size) >= 10;
        float passed = IsVertical ? 1 - scrollRect!.Normalized.Y : scrollRect!.Normalized.X;
        m_PointingFirstArrow.Alive?.Active = scrolls && passed > .1f;
        m_PointingEndArrow.Alive?.Active = scrolls && passed < .9f;
    }
}
