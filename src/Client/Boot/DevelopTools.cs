using Logger;
using Skeln.Map;

namespace Skeln;

/// <summary>
/// A button that other modules can add to the developer overlay. Displays its description and the result of <see cref="valueFunc"/>, or
/// <see cref="Value"/> if there is no function.
/// </summary>
public sealed class DTButtonItem
{
    public string Description = "";
    public object? Value;
    public Func<object?>? valueFunc;
    public Action<DTButtonItem>? Callback;
}

/// <summary>The developer overlay: the frame rate and, when that is clicked, a column of values and switches below it.</summary>
public sealed partial class DevelopTools : Component
{
    const string ShowKeysPrefKey = "ShowLCKey";

    static readonly List<DTButtonItem> buttonItems = [];

    readonly HashSet<string> openSwitches = [];
    readonly FrameCounter frames = new();
    float fps;
    bool showDetail;
    string? address;

    public enum LocalizationType { enable, disable }

    public enum LightShadows { None, Hard, Soft }

    /// <summary>Server name, shown beside the version.</summary>
    public static string Server { get; set; } = "";

    static EnvironmentType? StoredEnvironment =>
        KeyStore.Has(Entrance.EnvironmentPrefKey) ? (EnvironmentType)KeyStore.GetInt(Entrance.EnvironmentPrefKey) : null;

    /// <summary>Selects the environment chosen in the overlay. Launch links can replace it later, and set the logging.</summary>
    public static void InitEnv()
    {
        D.ForceOpenLog = File.Exists(Path.Combine(Folders.Data, "force_open_log.txt"));
        if (StoredEnvironment is { } stored) AppInfo.OtaEntranceType = stored;

        ProcessDeepLinkMgr.OnDeepLinkActivatedBroadcast -= ApplyLink;
        ProcessDeepLinkMgr.OnDeepLinkActivatedBroadcast += ApplyLink;
    }

    /// <summary>Adds a button. It can't be removed.</summary>
    public static void AddButtonItem(DTButtonItem? item)
    {
        if (item != null) buttonItems.Add(item);
    }

    internal static Color FpsColor(float fps) => Color.Parse(fps switch
    {
        >= 45 => "#00FF00",
        > 25 => "#FFEB04",
        _ => "#FF0000",
    });

    protected override void OnUpdate()
    {
        if (frames.Take() is not { } rate) return;

        fps = rate;
        Draw();
    }

    static void ApplyLink(string link)
    {
        if (string.IsNullOrEmpty(link)) return;

        if (link.Contains("env=dev"))
            AppInfo.OtaEntranceType = EnvironmentType.Dev;
        else if (link.Contains("env=beta"))
            AppInfo.OtaEntranceType = EnvironmentType.Beta;
        else if (link.Contains("env=gold"))
            AppInfo.OtaEntranceType = EnvironmentType.Gold;

        bool quiet = link.Contains("log=none");
        D.SetLogLevel(quiet ? LogLevel.Error : LogLevel.Log);
        D.EnableHostLog(!quiet);
    }

    IEnumerable<Line> Lines()
    {
        var frameRate = new Line($"Fps: {fps:F1}", () => showDetail = !showDetail) { Color = FpsColor(fps) };
        if (!showDetail) return [frameRate];

        return [frameRate, .. Facts().Select(fact => new Line(fact)), .. Switches(), .. buttonItems.Select(ToLine)];
    }

    IEnumerable<string> Facts()
    {
        yield return $"Version: {App.Version},Server: {Server}";
        yield return $"IP: {address ??= FindAddress()}:{LogManager.Port}";
        yield return $"Ping: {GameTime.Delay:0} ms";
        if (Map.Map.currentMap != null)
            yield return $"Height: {MapCameraMgr.lastCameraHeight} , Fov: {MapMgr.MapCamera.Alive?.FieldOfView}";
        yield return $"Screen resolution: {Screen.Width} * {Screen.Height}";
        if (MapMgr.IsLoaded()) yield return $"LOD: {MapMgr.CurrentLod}";
    }

    IEnumerable<Line> Switches()
    {
        var environment = StoredEnvironment ?? EnvironmentType.Beta;
        var localization = LocalizationMgr.ShowLCKey ? LocalizationType.disable : LocalizationType.enable;
        return
        [
            .. Switch("Quality: ", (GameQuality.RenderQuality)GameQuality.Quality, tier => GameQuality.SetQuality((int)tier)),
            .. ShadowSwitch(),

            // A new environment takes effect at the next start. The first value, None, isn't offered.
            .. Switch("Env: ", environment, chosen => KeyStore.Set(Entrance.EnvironmentPrefKey, (int)chosen), skip: 1),
            .. Switch("Localization:", localization, SetLocalization),
        ];
    }

    static void SetLocalization(LocalizationType chosen)
    {
        LocalizationMgr.ShowLCKey = chosen == LocalizationType.disable;
        KeyStore.Set(ShowKeysPrefKey, (int)chosen);
    }

    /// <summary>Offers the types of shadow. Empty if the scene has no sun that can cast shadows; no scene of the game has one.</summary>
    IEnumerable<Line> ShadowSwitch()
    {
        if (Scenes.Find("Directional Light")?.Find<CustomSelfShadow>().Alive is not { } shadows) return [];

        var current = !shadows.Enabled ? LightShadows.None
            : shadows.ONPCF ? LightShadows.Soft
            : LightShadows.Hard;
        return Switch("LightShadows: ", current, chosen =>
        {
            shadows.Enabled = chosen != LightShadows.None;
            shadows.ONPCF = chosen == LightShadows.Soft;
        });
    }

    /// <summary>Returns a line that opens and closes a list of choices, followed by the choices if the list is open.</summary>
    /// <param name="skip">Number of values to omit from the start of the enum.</param>
    IEnumerable<Line> Switch<T>(string caption, T current, Action<T> choose, int skip = 0) where T : struct, Enum
    {
        yield return new Line(caption + current, () =>
        {
            if (!openSwitches.Remove(caption)) openSwitches.Add(caption);
        });
        if (!openSwitches.Contains(caption)) yield break;

        foreach (var choice in Enum.GetValues<T>().Skip(skip))
            yield return new Line($"{choice}", () => choose(choice)) { IsChoice = true };
    }

    static Line ToLine(DTButtonItem item)
    {
        object? value = item.valueFunc == null ? item.Value : item.valueFunc();
        return new Line($"{item.Description}: {value}", () => item.Callback?.Invoke(item));
    }

    static string FindAddress()
    {
        string[] all = [.. NetUtils.LocalAddresses()];
        return all.FirstOrDefault(NetUtils.BeginsWith172Or192) ?? string.Concat(all.Select(each => " " + each));
    }
}
