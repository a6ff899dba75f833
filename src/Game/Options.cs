using System.Globalization;

namespace Launcher;

/// <summary>The parsed command line.</summary>
sealed record Options
{
    public const string Help = """
        ./play                    starts the game
          --data FOLDER           folder for accounts, settings and caches
          --stage NUMBER          starts new players at this stage (18 has the whole menu); use it with a new --data folder
          --later DAYS            puts the local server's clock forward permanently
          --join FOLDER           plays on the local server of another data folder; add your own --data to play as someone else
          --entrance URL          uses this entrance service (https) instead of the local server; same as SKELN_ENTRANCE
          --development           asks for a test account, and enables the developer console
          --map                   shows the world map without a server; drag and use the wheel, Z flies to the centre
          --acts                  plays the effects of fights on the map one by one: N, B, F, space bar, clicks
          --height PIXELS         renders at a fixed height, whatever the window's size
          --unseen                runs for some seconds, then saves a screenshot and prints its path; needs a screen, which ./play provides
          --first-picture         exits with a message once the loading screen is drawn, for tools/start-time
          --help                  prints this text

        For authors of templates (NAME is a path or a short name, such as Hero/Info):
          --preview NAME…         saves a picture of each template, filled from its sample file, in artifacts/preview/
          --paths NAME…           prints all paths of each template with their components
          --check [NAME…]         prints the mistakes in these files, or in all files

        For publishing updates (docs/updates.md):
          --pack FOLDER           packs content/ into bundles
          --bundles FOLDER        plays with packed bundles instead of content/
          --cdn FOLDER            makes the local server offer packed bundles as an update
          --survey [FOLDER]       prints what the local server knows about its world, from this or another content folder, for ./release
          --sign KEY MODULE DLL   creates a hot patch from an assembly
        """;

    public Command Command { get; private init; }

    /// <summary>The command's own arguments, such as the names of templates.</summary>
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

    /// <summary>Another player's data folder, whose local server this game uses.</summary>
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
                "--bundles" => options with { Bundles = ParsePackedFolder(ValueOf(word)) },
                "--cdn" => options with { Cdn = ParsePackedFolder(ValueOf(word)) },
                "--unseen" => options with { Unseen = true },
                "--first-picture" => options with { FirstPicture = true },
                "--map" => options with { Scene = "MapOffline" },
                "--acts" => options with { Scene = "ActStage" },
                "--data" => options with { DataFolder = ValueOf(word) },
                "--entrance" => options with { Entrance = ParseSecureAddress(ValueOf(word)) },
                "--development" => options with { Development = true },
                "--stage" => options with { Stage = ParseStage(ValueOf(word)) },
                "--later" => options with { Later = Days(ValueOf(word)) },
                "--join" => options with { Join = ParseGameFolder(ValueOf(word)) },
                "--height" => options with { Height = ParsePixels(ValueOf(word)) },
                _ when !word.StartsWith('-') && options.Command != Command.Play =>
                    options with { Arguments = [.. options.Arguments, word] },
                _ => throw new FormatException($"Unknown option {word}."),
            };
        }

        if (options is { Command: Command.Preview or Command.Paths, Arguments: [] })
            throw new FormatException("Specify a template.");
        return options;

        string ValueOf(string option) => rest.TryDequeue(out string? value) ? value : throw new FormatException($"{option} needs a value.");
    }

    static string ParseSecureAddress(string text) =>
        Skeln.NetUtils.IsSecureAddress(text)
            ? text
            : throw new FormatException("The entrance must be an https address, or an address on this machine.");

    static string ParsePackedFolder(string folder) => Directory.Exists(Path.Combine(folder, AB.Helper.BundleSaveName))
        ? Path.GetFullPath(folder)
        : throw new FormatException($"{folder} contains no bundles. Create them with --pack.");

    static string ParseGameFolder(string folder) =>
        Directory.Exists(folder) ? folder : throw new FormatException($"Can't join: there is no data folder {folder}.");

    static int ParseStage(string text) =>
        int.TryParse(text, out int stage) && stage is >= 1 and <= 60
            ? stage
            : throw new FormatException("The stage must be between 1 and 60.");

    static TimeSpan Days(string text) =>
        double.TryParse(text, CultureInfo.InvariantCulture, out double days) && days is > 0 and <= 365
            ? TimeSpan.FromDays(days)
            : throw new FormatException("The number of days must be above 0 and at most 365.");

    static int ParsePixels(string text) =>
        int.TryParse(text, out int pixels) && pixels is >= 160 and <= 8192
            ? pixels
            : throw new FormatException("The height must be between 160 and 8192 pixels.");
}

enum Command { Play, Help, Preview, Paths, Check, Pack, Survey, Sign }
