using Logger;
using Skeln.Map;

namespace Skeln;

/// <summary>
/// A button that another module adds to the developer overlay. It shows <see cref="valueFunc"/>, or else <see cref="Value"/>.
/// </summary>
public sealed class DTButtonItem
{
    public string Description = "";
    public object? Value;
    public Func<object?>? valueFunc;
    public Action<DTButtonItem>? Callback;
}

/// <summary>The developer overlay: the frame rate, and under it, when pressed, a column of facts and switches.</summary>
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

    /// <summary>Shown beside the version.</summary>
    public static string Server { get; set; } = "";

    static EnvironmentType? StoredEnvironment =>
        KeyStore.Has(Entrance.EnvironmentPrefKey) ? (EnvironmentType)KeyStore.GetInt(Entrance.EnvironmentPrefKey) : null;

    /// <summary>Lets the launch link choose environment and logging. Called in every build before the first scene.</summary>
    public static void InitEnv()
    {
        D.ForceOpenLog = File.Exists(Path.Combine(Folders.Data, "force_open_log.txt"));
        if (StoredEnvironment is { } stored) AppInfo.OtaEntranceType = stored;

        ProcessDeepLinkMgr.OnDeepLinkActivatedBroadcast -= ApplyLink;
        ProcessDeepLinkMgr.OnDeepLinkActivatedBroadcast += ApplyLink;
    }

    /// <summary>Adds a button, which stays until the program ends.</summary>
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

            // Another environment counts from the next start. The first value, None, can't be chosen.
            .. Switch("Env: ", environment, chosen => KeyStore.Set(Entrance.EnvironmentPrefKey, (int)chosen), skip: 1),
            .. Switch("Localization:", localization, SetLocalization),
        ];
    }

    static void SetLocalization(LocalizationType chosen)
    {
        LocalizationMgr.ShowLCKey = chosen == LocalizationType.disable;
        KeyStore.Set(ShowKeysPrefKey, (int)chosen);
    }

    /// <summary>The choice of shadows; none in a scene whose sun throws no shadows.</summary>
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

    /// <summary>A line that opens and closes the list of its choices.</summary>
    /// <param name="skip">How many of the first values can't be chosen.</param>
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
