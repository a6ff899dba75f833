using System.Reflection;
using DeepUI;
using UI;

namespace Testing;

/// <summary>Opens every popup that needs no data from its caller, one after the other, and records how each looks.</summary>
sealed class PopupCrawler(PlayDriver game)
{
    static readonly MethodInfo show = typeof(PopupManager).GetMethod(nameof(PopupManager.ShowPanel))!;

    static readonly Type[] all =
    [
        .. typeof(BasePopup).Assembly.GetTypes().Where(IsPopup).OrderBy(type => type.Name, StringComparer.Ordinal),
    ];

    /// <summary>Class names of popups to skip.</summary>
    public IReadOnlySet<string> ExcludedNames { get; init; } = new HashSet<string>();

    /// <param name="only">Class names of the popups to open; null for all except <see cref="ExcludedNames"/>.</param>
    public Dictionary<string, Dictionary<string, string>> Go(ICollection<string>? only = null)
    {
        Dictionary<string, Dictionary<string, string>> looks = [];
        foreach (var type in all.Where(type => only?.Contains(type.Name) ?? !ExcludedNames.Contains(type.Name)))
            if (Inspect(type) is { } look) looks[type.Name] = look;
        return looks;
    }

    static bool IsPopup(Type type) =>
        type is { IsAbstract: false, ContainsGenericParameters: false } && type.IsSubclassOf(typeof(BasePopup));

    /// <returns>Null if the popup didn't open or logged an error because of missing data.</returns>
    Dictionary<string, string>? Inspect(Type type)
    {
        show.MakeGenericMethod(type).Invoke(PopupManager.I, [null, null, Priority.High, null]);
        game.Seconds(1);
        var popup = PopupManager.I.FindPopup(type);
        var look = popup?.Context?.Exposure == true ? Look.Of(popup.sceneObject) : null;

        PopupManager.I.ClearAllDeepUI();
        WndMgr.HideAll(typeof(UIMainPopup));
        game.Seconds(.4f);
        return Stage.TakeErrors().Length == 0 ? look : null;
    }
}
