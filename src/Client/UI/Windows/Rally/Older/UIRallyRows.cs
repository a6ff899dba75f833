namespace UI;

static class UIRallyRows
{
    /// <summary>Makes as many rows as are needed out of a template, and destroys those at the end that aren't.</summary>
    public static void Fit<TRow>(List<TRow> rows, int count, SceneObject template, Func<SceneObject, TRow> create) where TRow : UIWidgetBase
    {
        while (rows.Count > count)
        {
            var last = rows[^1].rootObj;
            rows[^1].Destroy();
            last.Alive?.Destroy();
            rows.RemoveAt(rows.Count - 1);
        }

        while (rows.Count < count)
        {
            var copy = UIHelper.Clone(template);
            copy.Name = $"{typeof(TRow).Name}-{rows.Count}";
            copy.Active = true;
            rows.Add(create(copy));
        }
    }
}
