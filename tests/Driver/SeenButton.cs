using System.Text.RegularExpressions;
using DeepUI;
using UI;

namespace Testing;

/// <summary>Something in sight that answers a click.</summary>
/// <param name="Window">The popup, the older window or the scene that it belongs to. The main screen is another one on each tab.</param>
/// <param name="Name">The way down to it. All rows of a list have the same.</param>
/// <param name="Point">Where a click reaches it: in the middle of what one sees, if it can.</param>
/// <param name="Cover">What takes the click in its middle, and isn't meant to.</param>
sealed partial record SeenButton(SceneObject Node, string Window, string Name, Vector2 Point, string? Cover)
{
    /// <summary>Of the screen. What is larger is no button, but what lies behind them.</summary>
    const float ShareOfBackdrop = .5f;

    const float Smallest = 4;

    const string MainScreen = "UiMain";

    public string Key => $"{Window} {Name}";

    public bool IsOnMainScreen => Window.StartsWith(MainScreen, StringComparison.Ordinal);

    /// <summary>It looks refused.</summary>
    public bool IsGrey { get; } = Node.Find<Image>() is { Grey: true };

    public static List<SeenButton> All() =>
    [
        .. World.Roots.SelectMany(root => root.AllBelow<Component>()).Where(Answers).Select(part => part.SceneObject).Distinct()
            .Select(See).OfType<SeenButton>(),
    ];

    /// <summary>With the first words on it.</summary>
    public override string ToString() =>
        Node.AllBelow<Text>().FirstOrDefault(text => text.IsRunning && text.Value != "") is { } text ? $"{Key} “{text.Value}”" : Key;

    static bool Answers(Component part) => part is { IsRunning: true } and IClickHandler { TakesClick: true, AnswersClick: true }
        && part.SceneObject.Find<Control>() is null or { Enabled: false } or { Interactable: true, Touchable: true };

    /// <summary>Null for what is out of sight, or lies under another window.</summary>
    static SeenButton? See(SceneObject node)
    {
        var sight = Sight.Of(node);
        if (sight.Hidden != null || node.IsRect && MathF.Min(sight.Area.Width, sight.Area.Height) < Smallest) return null;

        var window = WindowOf(node);
        var points = sight.Points.Where(point => ReferenceEquals(TakerAt(point), node) || !node.IsRect && UIInput.TopHit(point) is null);
        string? cover = null;
        if (points.FirstOrDefault(Vector2.NaN) is var point && point != sight.Area.Center)
        {
            var hit = UIInput.TopHit(sight.Area.Center);
            if (hit is not null && !ReferenceEquals(WindowOf(hit), window)) return null;
            if (hit is not null && IsBackdrop(Sight.Of(hit)) && !hit.Holds(node)) return null;

            // A card may hold buttons of its own, and those of a carousel lie one over the other.
            var taker = TakerAt(sight.Area.Center);
            bool isMeant = IsBackdrop(sight) || node.Holds(taker)
                || taker is not null && Digits().Replace(WayTo(taker, window), "") == Digits().Replace(WayTo(node, window), "");
            if (isMeant && float.IsNaN(point.X)) return null;
            if (!isMeant) (cover, point) = (hit?.Path ?? "nothing", sight.Area.Center);
        }

        string name = NameOf(window);
        return new(node, name == MainScreen ? $"{name} on {MainTabs.Current}" : name, WayTo(node, window), point, cover);
    }

    static SceneObject? TakerAt(Vector2 point) => UIInput.Nearest<IClickHandler>(UIInput.TopHit(point));

    static bool IsBackdrop(Sight sight) => sight.Area.Width * sight.Area.Height > ShareOfBackdrop * Screen.Width * Screen.Height;

    static SceneObject WindowOf(SceneObject node)
    {
        var hosts = PopupManager.I.Hosts.ToArray();
        var top = node;
        for (var step = node; step is not null; step = step.Parent)
        {
            if (step.Parent is { } parent && hosts.Contains(parent)) return step;
            if (step.Name.EndsWith("(Clone)", StringComparison.Ordinal) && step.Find<Canvas>() != null) top = step;
        }

        return top;
    }

    static string WayTo(SceneObject node, SceneObject window)
    {
        List<string> steps = [];
        for (var step = node; step is not null && !ReferenceEquals(step, window); step = step.Parent)
            if (step.Name != "") steps.Insert(0, NameOf(step));
        return string.Join('/', steps);
    }

    static string NameOf(SceneObject node) => RowNumbers().Replace(node.Name.Replace("(Clone)", ""), "#");

    [GeneratedRegex(@"\d")]
    private static partial Regex Digits();

    /// <summary>The number behind a word is a button's own.</summary>
    [GeneratedRegex(@"^\d+(-\d+)?$")]
    private static partial Regex RowNumbers();
}
