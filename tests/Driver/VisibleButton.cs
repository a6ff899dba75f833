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

/// <summary>A visible object that reacts to clicks.</summary>
/// <param name="Window">The popup, older window or scene it belongs to. Each tab of the main screen counts as a separate one.</param>
/// <param name="Name">The path from the window to the object. All rows of a list share one.</param>
/// <param name="Point">Where a click reaches the object: in the middle of its visible part, if possible.</param>
/// <param name="Cover">
/// Path of the object that wrongly takes clicks at its middle, or "nothing" if they are lost there; null if there is no such fault.
/// </param>
sealed partial record VisibleButton(SceneObject Node, string Window, string Name, Vector2 Point, string? Cover)
{
    /// <summary>Share of the screen above which an object is a background rather than a button.</summary>
    const float MinBackdropShare = .5f;

    const float MinSize = 4;

    const string MainScreen = "UiMain";

    /// <summary>The window name during a visit to the merge field.</summary>
    public const string InField = MainScreen + " in the field";

    /// <summary>The window name of map entities and marching line-ups.</summary>
    public const string OnMap = MainScreen + " on the map";

    public string Key => $"{Window} {Name}";

    public bool IsOnMainScreen => Window.StartsWith(MainScreen, StringComparison.Ordinal);

    /// <summary>Whether the button looks disabled.</summary>
    public bool IsGrey { get; } = Node.Find<Image>() is { Grey: true };

    public static List<VisibleButton> All() =>
    [
        .. World.Roots.SelectMany(root => root.AllBelow<Component>()).Where(IsClickable).Select(part => part.SceneObject).Distinct()
            .Select(See).OfType<VisibleButton>(),
        .. ButtonsOnMap(),
    ];

    /// <summary>Includes the main text of the button.</summary>
    public override string ToString() => TextOn(Node) is { } words ? $"{Key} “{words}”" : Key;

    /// <summary>Returns a text with letters if there is one, otherwise a number.</summary>
    static string? TextOn(SceneObject node) => node.AllBelow<Text>().Where(text => text.IsRunning && text.Value != "")
        .OrderByDescending(text => text.Value.Any(char.IsLetter)).FirstOrDefault()?.Value;

    static bool IsClickable(Component part) => part is { IsRunning: true } and IClickHandler { AcceptsClick: true, RespondsToClick: true }
        && part.SceneObject.Find<Control>() is null or { Enabled: false } or { Interactable: true, Touchable: true };

    /// <summary>Returns null if the object is invisible or covered by another window.</summary>
    static VisibleButton? See(SceneObject node)
    {
        var sight = Sight.Of(node);
        if (sight.Hidden != null || node.IsRect && MathF.Min(sight.Area.Width, sight.Area.Height) < MinSize) return null;
        if (!CanvasGroup.AllowsTouch(node)) return null; // Its window is closing.

        var window = WindowOf(node);
        var points = sight.Points.Where(
            point => ReferenceEquals(ClickTargetAt(point), node) || !node.IsRect && UIInput.TopHit(point) is null);
        string? cover = null;
        if (points.FirstOrDefault(Vector2.NaN) is var point && point != sight.Area.Center)
        {
            var hit = UIInput.TopHit(sight.Area.Center);
            if (hit is not null && !ReferenceEquals(WindowOf(hit), window)) return null;
            if (hit is not null && IsBackdrop(Sight.Of(hit)) && !hit.Contains(node)) return null;

            // A card may contain buttons itself, and the cards of a carousel overlap.
            var taker = ClickTargetAt(sight.Area.Center);
            bool isMeant = IsBackdrop(sight) || node.Contains(taker)
                || taker is not null && Digits().Replace(PathTo(taker, window), "") == Digits().Replace(PathTo(node, window), "");
            if (isMeant && float.IsNaN(point.X)) return null;
            if (!isMeant)
            {
                cover = hit?.Path ?? "nothing";
                point = sight.Area.Center;
            }
        }

        string name = NameOf(window), way = PathTo(node, window);
        if (node.Find<SkelnTab>() != null) way += $" {TextOn(node)}"; // Each tab in a list of tabs opens another page.
        return new(node, name == MainScreen ? PartOfMainScreen(way) : name, way, point, cover);
    }

    static string PartOfMainScreen(string way)
    {
        if (FieldVisit.I.IsOn && MainTabs.Current == MainMenuConst.TRAIN) return InField;
        return way.Contains("/worldLineUp/", StringComparison.Ordinal) ? OnMap : $"{MainScreen} on {MainTabs.Current}";
    }

    /// <summary>Returns the entities on the map that a click can reach, named by type and owner.</summary>
    static IEnumerable<VisibleButton> ButtonsOnMap()
    {
        if (MainTabs.Current != MainMenuConst.WORLD || MapMgr.MapCamera.Alive is not { } camera) yield break;

        foreach (var entity in RMapEntityManager.I.Entities)
        {
            if (entity is not { Picture: { } picture, EntityInfo: { } info }) continue;

            var point = camera.WorldToScreen(entity.VisualPosition).XY;
            bool isInSight = point.X > 0 && point.X < Screen.Width && point.Y > 0 && point.Y < Screen.Height;
            if (!isInSight || TouchManager.BlocksClick(point, UIInput.TopHit(point)) || RMap.EntityUnder(point) != entity)
                continue;

            string owner = info.IsPlayerSelfOwned ? "own" : info.IsAlly ? "ally" : "stranger";
            yield return new(picture, OnMap, $"{info.type} {owner}", point, Cover: null);
        }
    }

    static SceneObject? ClickTargetAt(Vector2 point) => Receivers.Nearest<IClickHandler>(UIInput.TopHit(point));

    static bool IsBackdrop(Sight sight) => sight.Area.Width * sight.Area.Height > MinBackdropShare * Screen.Width * Screen.Height;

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

    static string PathTo(SceneObject node, SceneObject window)
    {
        List<string> steps = [];
        for (var step = node; step is not null && !ReferenceEquals(step, window); step = step.Parent)
            if (step.Name != "") steps.Insert(0, NameOf(step));
        return string.Join('/', steps);
    }

    static string NameOf(SceneObject node) => RowNumbers().Replace(node.Name.Replace("(Clone)", ""), "#");

    [GeneratedRegex(@"\d")]
    private static partial Regex Digits();

    /// <summary>Only matches numbers, and two with a hyphen. A number after a word is part of a button's own name.</summary>
    [GeneratedRegex(@"^\d+(-\d+)?$")]
    private static partial Regex RowNumbers();
}
