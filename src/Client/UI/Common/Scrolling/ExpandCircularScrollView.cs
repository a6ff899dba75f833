namespace UIComponent;

/// <summary>A list of groups. Each group has a header that expands and collapses the cells below it.</summary>
public sealed class ExpandCircularScrollView : UICircularScrollView
{
    /// <summary>Both numbers count from 1. For the header itself the cell is null and its number -1.</summary>
    public delegate void GroupCallback(SceneObject header, SceneObject? cell, int groupNumber, int cellNumber);

    sealed record ExpandInfo(SceneObject button, CellInfo[] cellInfos)
    {
        public bool isExpand;
    }

    /// <summary>The header's template. Defaults to the content's child "Button".</summary>
    public SceneObject? m_ExpandButton;

    /// <summary>Extra length of the header's child "background" while the group is expanded. No template sets this.</summary>
    public float m_BackgroundMargin;

    /// <summary>Whether groups start open.</summary>
    public bool m_IsExpand;

    readonly Stack<SceneObject> buttonPoolsObj = [];
    ExpandInfo[] expandInfos = [];
    GroupCallback? funcCallBackFunc, funcOnClickCallBack;
    Action<int, bool, SceneObject>? funcOnButtonClickCallBack;
    Vector2 buttonSize, backgroundOriginSize;

    public void Init(
        GroupCallback? callBack, GroupCallback? onClickCallBack = null, Action<int, bool, SceneObject>? onButtonClickCallBack = null)
    {
        funcCallBackFunc = callBack;
        funcOnClickCallBack = onClickCallBack;
        funcOnButtonClickCallBack = onButtonClickCallBack;
        base.Init(null);
        m_ExpandButton = m_ExpandButton.Alive ?? m_ContentRectTrans.SceneObject.Child("Button");
        backgroundOriginSize = m_ExpandButton.FindChild("background")?.RectTransform.Size ?? default;
        buttonSize = PinToCorner(m_ExpandButton.RectTransform);
        m_ExpandButton.Active = false;
    }

    /// <summary>
    /// Shows groups with these numbers of cells: "4|7|2". If the number of groups is the same, they stay expanded or collapsed.
    /// </summary>
    public void ShowList(string numStr)
    {
        var former = expandInfos;
        foreach (var group in former)
        {
            ReturnToPool(buttonPoolsObj, group.button);
            Array.ForEach(group.cellInfos, Hide);
        }

        string[] counts = numStr.Split('|', StringSplitOptions.RemoveEmptyEntries);
        bool keepsOpen = former.Length == counts.Length;
        expandInfos = [.. counts.Select(CreateNext)];
        Arrange();
        for (int i = 1; i <= expandInfos.Length; i++) FillHeader(i);

        ExpandInfo CreateNext(string count, int index)
        {
            bool isOpen = keepsOpen ? former[index].isExpand : m_IsExpand;
            return CreateGroup(index, int.Parse(count), isOpen);
        }
    }

    /// <summary>Shows a single group whose rows are grids of several cells. Requires <see cref="m_IsExpand"/>.</summary>
    /// <param name="fill">Gets a cell and its index, starting at 0.</param>
    public void ShowCells<TCell>(int count, int perRow, Action<TCell, int> fill) where TCell : Component =>
        ShowRows((count + perRow - 1) / perRow, (row, place) =>
        {
            var grid = row.Get<UIGrid>();
            grid.Clear();
            int first = place * perRow;
            for (int number = first; number < Math.Min(first + perRow, count); number++)
                fill(grid.AddItem<TCell>(), number);
        });

    /// <summary>Shows a single group. Requires <see cref="m_IsExpand"/>.</summary>
    /// <param name="fill">Gets a row and its index, starting at 0.</param>
    public void ShowRows(int count, Action<SceneObject, int> fill)
    {
        Init((_, row, _, number) =>
        {
            if (row != null) fill(row, number - 1);
        });
        ShowList($"{count}");
    }

    /// <param name="index">Counts from 1.</param>
    public void OnClickExpand(int index)
    {
        var group = expandInfos[index - 1];
        group.isExpand = !group.isExpand;
        Arrange();
        FillHeader(index);
    }

    public override void UpdateCheck()
    {
        foreach (var group in expandInfos)
        {
            foreach (var cell in group.cellInfos)
                if (!group.isExpand || IsOutRange(cell.pos)) Hide(cell);
        }

        for (int i = 0; i < expandInfos.Length; i++)
        {
            var group = expandInfos[i];
            if (!group.isExpand) continue;

            for (int j = 0; j < group.cellInfos.Length; j++)
                if (ShowIfNew(group.cellInfos[j])) Fill(group, i + 1, j + 1);
        }
    }

    /// <summary>Draws the upper cells of a vertical list, or the right ones of a horizontal list, on top of the others.</summary>
    public void SortList()
    {
        foreach (var cell in expandInfos.SelectMany(group => group.cellInfos).OrderBy(cell => MainAxisOf(cell.pos)))
            cell.obj.Alive?.SiblingIndex = int.MaxValue;
    }

    public float GetCellObjectHeight() => m_CellSize.Y;

    public void SetContentPositionY(float posy) =>
        m_ContentRectTrans.AnchoredPosition = m_ContentRectTrans.AnchoredPosition with { Y = posy };

    /// <summary>Scrolls a vertical list until the row is at the top, or as far as the end of the list allows.</summary>
    /// <param name="row">Starts at 0.</param>
    public void ShowRow(int row)
    {
        SetContentPositionY(TopOf(row));

        // If the list has been refilled and is back at the same position, the scroll area doesn't report anything.
        UpdateCheck();
    }

    /// <inheritdoc cref="ShowRow"/>
    public void GlideToRow(int row, float seconds)
    {
        var scroll = SceneObject.Get<ScrollArea>();
        float start = m_ContentRectTrans.AnchoredPosition.Y, target = TopOf(row);

        scroll.Velocity = default;
        Tween.KillAll(scroll);
        Tween.Run(scroll, seconds, part => SetContentPositionY(float.Lerp(start, target, part)));
    }

    float TopOf(int row)
    {
        float maxOffset = Math.Max(0, m_ContentRectTrans.Size.Y - SceneObject.RectTransform.Rect.Size.Y);
        return Math.Clamp(row * GetCellObjectHeight(), 0, maxOffset);
    }

    ExpandInfo CreateGroup(int index, int cellCount, bool open)
    {
        var cells = Enumerable.Range(0, cellCount).Select(j => new CellInfo($"{index}-{j}"));
        var group = new ExpandInfo(Take(buttonPoolsObj, m_ExpandButton!), [.. cells]) { isExpand = open };
        group.button.Name = $"{index}";
        group.button.SiblingIndex = 0;
        EventTriggerListener.Get(group.button).onClick = (_, _) =>
        {
            OnClickExpand(index + 1);
            funcOnButtonClickCallBack?.Invoke(index + 1, group.isExpand, group.button);
        };
        return group;
    }

    void FillHeader(int groupNumber) => funcCallBackFunc?.Invoke(expandInfos[groupNumber - 1].button, null, groupNumber, -1);

    void Fill(ExpandInfo group, int groupNumber, int cellNumber)
    {
        var cell = group.cellInfos[cellNumber - 1].obj!;
        if (funcOnClickCallBack != null)
            EventTriggerListener.Get(cell).onClick = (_, _) => funcOnClickCallBack(group.button, cell, groupNumber, cellNumber);
        funcCallBackFunc?.Invoke(group.button, cell, groupNumber, cellNumber);
    }

    void Arrange()
    {
        var axis = IsVertical ? Vector2.UnitY : Vector2.UnitX;
        float length = 0;
        foreach (var group in expandInfos)
        {
            group.button.RectTransform.AnchoredPosition = PositionOf(0, length + m_Spacing);
            length += m_Spacing + MainAxisOf(buttonSize);
            foreach (var (index, cell) in group.cellInfos.Index())
            {
                cell.pos = PositionOf(index, length + m_Spacing);
                cell.obj.Alive?.RectTransform.AnchoredPosition = cell.pos;
            }

            float block = group.isExpand ? BlockLength(group.cellInfos.Length) : 0;
            group.button.FindChild("background")?.RectTransform.Size =
                backgroundOriginSize + axis * (block > 0 ? block + m_BackgroundMargin : 0);
            length += block;
        }

        SetLength(length);
        ClampToEnds();
        UpdateCheck();
    }
}
