using System.Text.RegularExpressions;
using cspb;
using DeepUI;
using Game.Level;
using Logic;
using Render;
using Skeln;
using Skeln.Map;
using Skeln.UI;
using UI;
using Component = Platform.Component;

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

    /// <summary>What a visit to the merge field shows.</summary>
    public const string InField = MainScreen + " in the field";

    /// <summary>What stands on the map, and the line-ups that march there.</summary>
    public const string OnMap = MainScreen + " on the map";

    public string Key => $"{Window} {Name}";

    public bool IsOnMainScreen => Window.StartsWith(MainScreen, StringComparison.Ordinal);

    /// <summary>It looks refused.</summary>
    public bool IsGrey { get; } = Node.Find<Image>() is { Grey: true };

    public static List<SeenButton> All() =>
    [
        .. World.Roots.SelectMany(root => root.AllBelow<Component>()).Where(Answers).Select(part => part.SceneObject).Distinct()
            .Select(See).OfType<SeenButton>(),
        .. ThingsOnMap(),
    ];

    /// <summary>With the first words on it.</summary>
    public override string ToString() => WordsOn(Node) is { } words ? $"{Key} “{words}”" : Key;

    /// <summary>A number only if there is nothing else.</summary>
    static string? WordsOn(SceneObject node) => node.AllBelow<Text>().Where(text => text.IsRunning && text.Value != "")
        .OrderByDescending(text => text.Value.Any(char.IsLetter)).FirstOrDefault()?.Value;

    static bool Answers(Component part) => part is { IsRunning: true } and IClickHandler { TakesClick: true, AnswersClick: true }
        && part.SceneObject.Find<Control>() is null or { Enabled: false } or { Interactable: true, Touchable: true };

    /// <summary>Null for what is out of sight, or lies under another window.</summary>
    static SeenButton? See(SceneObject node)
    {
        var sight = Sight.Of(node);
        if (sight.Hidden != null || node.IsRect && MathF.Min(sight.Area.Width, sight.Area.Height) < Smallest) return null;
        if (!CanvasGroup.LetTouch(node)) return null; // Its window is closing.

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
            if (!isMeant)
            {
                cover = hit?.Path ?? "nothing";
                point = sight.Area.Center;
            }
        }

        string name = NameOf(window), way = WayTo(node, window);
        if (node.Find<SkelnTab>() != null) way += $" {WordsOn(node)}"; // In a list of tabs each opens another page.
        return new(node, name == MainScreen ? PartOfMainScreen(way) : name, way, point, cover);
    }

    static string PartOfMainScreen(string way)
    {
        if (FieldVisit.I.IsOn && MainTabs.Current == MainMenuConst.TRAIN) return InField;
        return way.Contains("/worldLineUp/", StringComparison.Ordinal) ? OnMap : $"{MainScreen} on {MainTabs.Current}";
    }

    /// <summary>By their kinds, and by whose they are.</summary>
    static IEnumerable<SeenButton> ThingsOnMap()
    {
        if (MainTabs.Current != MainMenuConst.WORLD || MapMgr.MapCamera.Alive is not { } camera) yield break;

        foreach (var entity in RMapEntityManager.I.Entities)
        {
            if (entity is not { Picture: { } picture, EntityInfo: { } info }) continue;

            var point = camera.WorldToScreen(entity.Standing).XY;
            bool isInSight = point.X > 0 && point.X < Screen.Width && point.Y > 0 && point.Y < Screen.Height;
            if (!isInSight || TouchManager.BlocksClick(point, UIInput.TopHit(point)) || RMap.EntityUnder(point) != entity)
                continue;

            string owner = info.IsPlayerSelfOwned ? "own" : info.IsAlly ? "ally" : "stranger";
            yield return new(picture, OnMap, $"{info.type} {owner}", point, Cover: null);
        }
    }

    static SceneObject? TakerAt(Vector2 point) => Receivers.Nearest<IClickHandler>(UIInput.TopHit(point));

    static bool IsBackdrop(Sight sight) => sight.Area.Width * sight.Area.Height > ShareOfBackdrop * Screen.Width * Screen.Height;

    static SceneObject WindowOf(SceneObject node)
    {
        var hosts = PopupManager.I.Hosts.ToArray();
        var top = node;
        for (var step = node; step is not null; step = step.Parent)
        {
            if (step.Parent is { } parent && hosts.Contains(parent)) return step;
            if (step.Name.EndsWith("(Clone)", StringComparison.Ordinal) && step.Find<Canvas>() != null)
                top = step;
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
