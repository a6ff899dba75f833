namespace UI;

/// <summary>Rows created from a template, one for each item in a list.</summary>
sealed class UIRallyRows<TRow> where TRow : UIWidgetBase
{
    readonly SceneObject template;
    readonly Func<SceneObject, TRow> create;
    readonly List<TRow> rows = [];

    public UIRallyRows(SceneObject template, Func<SceneObject, TRow> create)
    {
        this.template = template;
        this.create = create;
        template.Active = false;
    }

    public IReadOnlyList<TRow> All => rows;

    /// <summary>Fills a row for each item. Creates or removes rows as needed.</summary>
    public void Fill<T>(IReadOnlyList<T> items, Action<TRow, T> fill)
    {
        while (rows.Count > items.Count) RemoveLast();
        while (rows.Count < items.Count) Add();
        foreach (var (row, item) in rows.Zip(items)) fill(row, item);
    }

    public void Clear()
    {
        while (rows.Count > 0) RemoveLast();
    }

    void Add()
    {
        var copy = UIHelper.Clone(template);
        copy.Name = $"{typeof(TRow).Name}-{rows.Count}";
        copy.Active = true;
        rows.Add(create(copy));
    }

    void RemoveLast()
    {
        var last = rows[^1].rootObj;
        rows[^1].Destroy();
        last.Alive?.Destroy();
        rows.RemoveAt(rows.Count - 1);
    }
}
