using System.Globalization;

namespace Launcher;

/// <summary>The parsed command line.</summary>
sealed record Options
{
    public const string Help = """
        ./play                    starts the game
          --data FOLDER           where accounts, settings and caches are kept
          --entrance URL          plays through that entrance service (https) and starts no local server; also SKELN_ENTRANCE
          --stage NUMBER          a new player begins at that stage, 18 for the whole menu; try it with a new --data folder
          --later DAYS            puts the local server's clock forward, for good: try tomorrow today
          --join FOLDER           plays on the local server of that data folder; with a --data of your own, as somebody else
          --development           asks for the test account, shows the developer console, and lets the local server obey it
          --map                   shows the world map alone, without a server; drag, wheel, and Z flies to its middle
          --acts                  shows what the act sets of the map's fights do, one by one; N, B, F, the space bar, clicks
          --height PIXELS         a fixed height of the screen, whatever the window's
          --unseen                runs for some seconds, saves a picture and says where; it needs a screen, which only ./play can provide
          --first-picture         says so and ends when the loading screen has been drawn, for tools/start-time
          --help                  this text

        For those who write templates (NAME is a path or a short name, such as Hero/Info):
          --preview NAME…         saves a picture of each template, filled from its sample file, in artifacts/preview/
          --paths NAME…           prints the paths of each template with their components
          --check [NAME…]         prints the mistakes in these files, or in all

        For those who publish updates (docs/updates.md):
          --pack FOLDER           packs content/ into bundles
          --bundles FOLDER        plays with packed bundles in place of content/
          --cdn FOLDER            lets the local server offer packed bundles as an update
          --survey [FOLDER]       says what the local server knows of its world, from this content folder or another, for ./release
          --sign KEY MODULE DLL   makes a hot patch of an assembly
        """;

    public Command Command { get; private init; }

    /// <summary>The arguments of the command: names of templates, or files and folders.</summary>
    public string[] Arguments { get; private init; } = [];

    public bool Unseen { get; private init; }
    public bool FirstPicture { get; private init; }

    /// <summary>A developers' scene to show instead of the game. It needs no server.</summary>
    public string? Scene { get; private init; }

    public bool Development { get; private init; }
    public string? Entrance { get; private init; }
    public string? Bundles { get; private init; }
    public string? Cdn { get; private init; }
    public int Stage { get; private init; } = 1;
    public TimeSpan Later { get; private init; }

    /// <summary>The data folder of another player, whose local server this game joins.</summary>
    public string? Join { get; private init; }

    public int? Height { get; private init; }

    public string DataFolder { get; private init; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        "paper-theatre");

    /// <summary>Parses the arguments. Throws a <see cref="FormatException"/> with a message for the user if they are wrong.</summary>
    public static Options Parse(string[] arguments)
    {
        var options = new Options();
        var rest = new Queue<string>(arguments);
        while (rest.TryDequeue(out string? word))
        {
            options = word switch
            {
                "--help" or "-h" => options with { Command = Command.Help },
                "--preview" => options with { Command = Command.Preview },
                "--paths" => options with { Command = Command.Paths },
                "--check" => options with { Command = Command.Check },
                "--pack" => options with { Command = Command.Pack, Arguments = [ValueOf(word)] },
                "--survey" => options with { Command = Command.Survey },
                "--sign" => options with { Command = Command.Sign, Arguments = [ValueOf(word), ValueOf(word), ValueOf(word)] },
                "--bundles" => options with { Bundles = Packed(ValueOf(word)) },
                "--cdn" => options with { Cdn = Packed(ValueOf(word)) },
                "--unseen" => options with { Unseen = true },
                "--first-picture" => options with { FirstPicture = true },
                "--map" => options with { Scene = "MapOffline" },
                "--acts" => options with { Scene = "ActStage" },
                "--data" => options with { DataFolder = ValueOf(word) },
                "--entrance" => options with { Entrance = SecureAddress(ValueOf(word)) },
                "--development" => options with { Development = true },
                "--stage" => options with { Stage = StageNumber(ValueOf(word)) },
                "--later" => options with { Later = Days(ValueOf(word)) },
                "--join" => options with { Join = Played(ValueOf(word)) },
                "--height" => options with { Height = Pixels(ValueOf(word)) },
                _ when !word.StartsWith('-') && options.Command != Command.Play =>
                    options with { Arguments = [.. options.Arguments, word] },
                _ => throw new FormatException($"Unknown option {word}."),
            };
        }

        if (options is { Command: Command.Preview or Command.Paths, Arguments: [] })
            throw new FormatException("Name a template.");
        return options;

        string ValueOf(string option) => rest.TryDequeue(out string? value) ? value : throw new FormatException($"{option} needs a value.");
    }

    static string SecureAddress(string text) =>
        Skeln.NetUtils.IsSecureAddress(text)
            ? text
            : throw new FormatException("The entrance is an https address, or one on this machine.");

    static string Packed(string folder) => Directory.Exists(Path.Combine(folder, AB.Helper.BundleSaveName))
        ? Path.GetFullPath(folder)
        : throw new FormatException($"{folder} holds no bundles; --pack makes them.");

    static string Played(string folder) =>
        Directory.Exists(folder) ? folder : throw new FormatException($"There is no data folder {folder} to join.");

    static int StageNumber(string text) =>
        int.TryParse(text, out int stage) && stage is >= 1 and <= 60 ? stage : throw new FormatException("The stage is 1 to 60.");

    static TimeSpan Days(string text) =>
        double.TryParse(text, CultureInfo.InvariantCulture, out double days) && days is > 0 and <= 365
            ? TimeSpan.FromDays(days)
            : throw new FormatException("The days are a number up to 365.");

    static int Pixels(string text) =>
        int.TryParse(text, out int pixels) && pixels is >= 160 and <= 8192
            ? pixels
            : throw new FormatException("The height is 160 to 8192 pixels.");
}

enum Command { Play, Help, Preview, Paths, Check, Pack, Survey, Sign }
