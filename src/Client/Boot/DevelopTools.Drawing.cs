namespace Skeln;

public sealed partial class DevelopTools
{
    const float LineLeft = 500;
    const float ChoiceLeft = 610;
    const float LineHeight = 56;

    static readonly Vector2 topLeft = new(0, 1);

    readonly List<Text> rows = [];
    SceneObject overlay = null!;

    protected override void OnCreate() => overlay = DebugOverlay.New(SceneObject);

    protected override void OnEnable()
    {
        overlay.Active = true;
        Draw();
    }

    protected override void OnDisable() => overlay.Active = false;

    void Draw()
    {
        Line[] lines = [.. Lines()];
        while (rows.Count < lines.Length) rows.Add(NewRow());
        for (int i = 0; i < rows.Count; i++)
        {
            rows[i].SceneObject.Active = i < lines.Length;
            if (i < lines.Length) Show(lines[i], rows[i], i);
        }
    }

    Text NewRow()
    {
        var row = DebugOverlay.CreateText($"Line{rows.Count}", overlay);
        row.RectTransform.AnchorMin = topLeft;
        row.RectTransform.AnchorMax = topLeft;
        row.RectTransform.Pivot = topLeft;
        row.Align = TextAlign.Left;
        row.SceneObject.Add<Button>();
        return row;
    }

    void Show(Line line, Text row, int place)
    {
        row.Value = line.Caption;
        row.Color = line.Color;
        row.RectTransform.AnchoredPosition = new(line.IsChoice ? ChoiceLeft : LineLeft, -place * LineHeight);
        row.RectTransform.Size = new(row.PreferredWidth, LineHeight);

        var button = row.SceneObject.Get<Button>();
        button.Touchable = line.Press != null;
        button.Clicked = line.Press + Draw;
    }

    sealed record Line(string Caption, Action? Press = null)
    {
        public Color Color { get; init; } = Color.White;
        public bool IsChoice { get; init; }
    }
}
