namespace Skeln.Map;

/// <summary>
/// A debug display for map developers. Shows how many steps of work the last frame ran, and what is still waiting in the queues. Clicking a
/// queue collapses or expands it.
/// </summary>
public sealed class FrameActionDebugger : Component
{
    const int MaxListed = 5;
    const float Left = 20;
    const float TopMargin = 300;

    readonly List<Text> rows = [];
    SceneObject overlay = null!;

    public FrameActionManager? manager;

    /// <summary>Whether each queue is collapsed, i.e. shows only its name and length.</summary>
    public List<bool> queueFoldState { get; } = [];

    protected override void OnCreate() => overlay = DebugOverlay.New(SceneObject);

    protected override void OnUpdate()
    {
        if (manager == null) return;

        float top = Show(0, $"steps: {manager.executedActionCount}", TopMargin);
        for (int i = 0; i < manager.actionQueueCount; i++)
        {
            if (i == queueFoldState.Count) queueFoldState.Add(false);
            top = Show(i + 1, TextOf(manager.GetActionQueue(i)!, queueFoldState[i]), top);
        }
    }

    static string TextOf(FrameActionQueue queue, bool isFolded)
    {
        string title = $"{queue.debugName}: {queue.frameActions.Count}";
        if (isFolded) return title;

        var next = queue.frameActions.Take(MaxListed).Select(action => action.debugInfo);
        return string.Join("\n   ", next.Prepend(title));
    }

    /// <returns>The top of the next row.</returns>
    float Show(int place, string value, float top)
    {
        if (place == rows.Count) rows.Add(NewRow(place));
        var row = rows[place];
        row.Value = value;
        row.RectTransform.AnchoredPosition = new(Left, -top);
        row.RectTransform.Size = new(row.PreferredWidth, row.PreferredHeight);
        return top + row.PreferredHeight;
    }

    Text NewRow(int place)
    {
        var row = DebugOverlay.CreateText($"Row{place}", overlay);
        row.Align = TextAlign.TopLeft;
        row.RectTransform.AnchorMin = row.RectTransform.AnchorMax = row.RectTransform.Pivot = new(0, 1);
        if (place == 0) return row;

        row.Touchable = true;
        row.SceneObject.OnClick(() => queueFoldState[place - 1] ^= true);
        return row;
    }
}
