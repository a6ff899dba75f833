namespace Skeln;

// Made in code, so that it shows even when the templates are what is broken.
public sealed partial class DevelopTools
{
    const float LineLeft = 500;
    const float ChoiceLeft = 610;
    const float LineHeight = 56;

    readonly List<Text> rows = [];
    Canvas canvas = null!;

    protected override void OnCreate()
    {
        canvas = new SceneObject("Overlay", SceneObject).Add<Canvas>();
        canvas.Mode = CanvasMode.Overlay;
        canvas.SortingOrder = short.MaxValue;
        canvas.SceneObject.Add<CanvasScaler>().ReferenceSize = new(1080, 1920);
    }

    protected override void OnEnable()
    {
        canvas.SceneObject.Active = true;
        Draw();
    }

    protected override void OnDisable() => canvas.SceneObject.Active = false;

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
        var row = new SceneObject($"Line{rows.Count}", canvas.SceneObject);
        row.RectTransform.AnchorMin = row.RectTransform.AnchorMax = row.RectTransform.Pivot = new(0, 1);

        var text = row.Add<Text>();
        text.FontSize = 30;
        text.Align = TextAlign.Left;
        text.Wrap = false;
        row.Add<Outline>().Color = Color.Black;
        row.Add<Button>();
        return text;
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
