using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace LocalServer;

/// <summary>
/// Stores the pictures and sounds that players share. The name of a file is derived from its content, never from the sender.
/// </summary>
sealed class FileFeature(World world, SignInFeature signIn)
{
    public const string Root = "/plorn/Fileserver";

    /// <summary>Route of the files that players share.</summary>
    const string Kept = Root + "/files/";

    /// <summary>Route of the photos that come with the game.</summary>
    const string Photos = Root + "/photos/";

    /// <summary>File name extensions.</summary>
    const string Picture = ".png", Photo = ".jpg", Sound = ".sound";

    /// <summary>
    /// Maximum size of all files together, in bytes. Beyond that, the oldest are deleted, except for portraits that players are using.
    /// </summary>
    const long MaxTotalSize = 200L << 20;

    /// <summary>In bytes.</summary>
    const int MaxFileSize = 5 << 20;

    /// <summary>In bytes. A form adds little to the size of the file.</summary>
    const int MaxRequestSize = MaxFileSize + (64 << 10);

    static ReadOnlySpan<byte> PngSignature => [0x89, (byte)'P', (byte)'N', (byte)'G'];
    static ReadOnlySpan<byte> JpegSignature => [0xFF, 0xD8, 0xFF];

    string Folder => Path.Combine(world.Options.DataFolder, "files");

    [Route(Root + "/upload/new", LargestBody = MaxRequestSize), Route(Root + "/upload/permanent", LargestBody = MaxRequestSize)]
    public object UploadForm(WebCall call) => Store(call, call.File("file"));

    /// <summary>An older upload format that the game no longer uses: a JSON object with the file in Base64.</summary>
    [Route(Root + "/upload", LargestBody = 2 * MaxRequestSize)]
    public object UploadText(WebCall call)
    {
        try
        {
            return Store(call, Convert.FromBase64String((string?)JsonNode.Parse(call.Text)?["content"] ?? ""));
        }
        catch (Exception fault) when (fault is FormatException or System.Text.Json.JsonException or InvalidOperationException)
        {
            return Store(call, []);
        }
    }

    /// <summary>Returns the address of a photo that a neighbour posts. All of those come with the game.</summary>
    public string PhotoAddress(string name) => $"{world.Addresses.Web}{Photos}{name}{Photo}";

    /// <summary>Null if the game doesn't contain the photo.</summary>
    public static Stream? OpenPhoto(TableSet tables, string name) => tables.Source.Open($"Feed/{name}{Photo}");

    [Route(Photos)]
    public WebAnswer ServePhoto(WebCall call)
    {
        string name = call.Path[Photos.Length..];
        if (!name.EndsWith(Photo, StringComparison.Ordinal) || !name[..^Photo.Length].All(char.IsAsciiLetterLower))
            return new WebAnswer(404);

        using var file = OpenPhoto(world.Tables, name[..^Photo.Length]);
        if (file == null) return new WebAnswer(404);

        using var copy = new MemoryStream();
        file.CopyTo(copy);
        return new WebAnswer(200, copy.ToArray(), "image/jpeg");
    }

    [Route(Kept)]
    public WebAnswer Serve(WebCall call)
    {
        string name = call.Path[Kept.Length..];
        string place = Path.Combine(Folder, name);
        if (!IsOwnName(name) || !File.Exists(place)) return new WebAnswer(404);

        string type = Path.GetExtension(name) switch
        {
            Picture => "image/png",
            Photo => "image/jpeg",
            _ => "application/octet-stream",
        };
        return new WebAnswer(200, File.ReadAllBytes(place), type);
    }

    /// <summary>Whether the address is that of an existing file that a player has shared.</summary>
    public bool IsStored(string address)
    {
        string start = world.Addresses.Web + Kept;
        if (!address.StartsWith(start, StringComparison.Ordinal)) return false;

        string name = address[start.Length..];
        return IsOwnName(name) && File.Exists(Path.Combine(Folder, name));
    }

    /// <summary>
    /// Updates the addresses of shared files in a text. The server may have had a different port earlier, or a different key on another
    /// computer.
    /// </summary>
    public string WithCurrentAddresses(string text)
    {
        if (!text.Contains(Kept) || !Uri.TryCreate(world.Addresses.Web, UriKind.Absolute, out var web))
            return text;

        string door = $@"http://{Regex.Escape(web.Host)}:\d+{DoorKey.RootPrefix}[0-9a-f]+";
        return Regex.Replace(text, $"{door}(?={Regex.Escape(Kept)})", world.Addresses.Web);
    }

    public void OnDescribing(Player player, Describing describing)
    {
        var head = describing.Info.unifyInfo.head;
        head.customHead = WithCurrentAddresses(head.customHead);
    }

    /// <summary>Whether <see cref="IsStored"/> is true for all files that a post or message refers to.</summary>
    public bool AreStored(string json)
    {
        try
        {
            return SharedFiles.FindAddresses(json).All(IsStored);
        }
        catch (InvalidOperationException)
        {
            return false;
        }
    }

    object Store(WebCall call, byte[] file)
    {
        if (signIn.CharacterOf(call) == null) return SignInFeature.Unauthorized;
        if (file.Length > MaxFileSize || KindOf(file) is not { } kind)
            return new { code = 415, message = "Only pictures and sounds of up to 5 MB are accepted." };

        string name = Convert.ToHexStringLower(SHA256.HashData(file)) + kind;
        Directory.CreateDirectory(Folder);
        MakeRoomFor(file.Length);
        SafeFile.Write(Path.Combine(Folder, name), file);
        var place = new { code = 200, visit_url = world.Addresses.Web + Kept + name };
        return new { code = 200, message = "", result = new { cn = place, en = place } };
    }

    void MakeRoomFor(long length)
    {
        FileInfo[] existing = [.. new DirectoryInfo(Folder).EnumerateFiles().OrderBy(file => file.LastWriteTimeUtc)];
        long tooMuch = existing.Sum(file => file.Length) + length - MaxTotalSize;
        if (tooMuch <= 0) return;

        HashSet<string> worn = [.. world.Players.Select(player => Path.GetFileName(player.Head.customHead))];
        foreach (var old in existing.Where(file => !worn.Contains(file.Name)))
        {
            if (tooMuch <= 0) return;

            tooMuch -= old.Length;
            old.Delete();
        }
    }

    static bool IsOwnName(string name) =>
        name.Split('.') is [{ Length: 2 * SHA256.HashSizeInBytes } hash, _] && hash.All(char.IsAsciiHexDigitLower)
            && Path.GetExtension(name) is Picture or Photo or Sound;

    /// <summary>Returns the extension for a file; null if it isn't safe to send it to others.</summary>
    static string? KindOf(ReadOnlySpan<byte> file)
    {
        if (file.StartsWith(PngSignature)) return PhotoFile.CanBeShared(file) ? Picture : null;
        if (file.StartsWith(JpegSignature)) return PhotoFile.CanBeShared(file) ? Photo : null;
        return IsSound(file) ? Sound : null;
    }

    /// <summary>Voice messages consist of nothing but samples, each between -1 and 1.</summary>
    static bool IsSound(ReadOnlySpan<byte> file)
    {
        if (file.Length == 0 || file.Length % sizeof(float) != 0) return false;

        foreach (float sample in MemoryMarshal.Cast<byte, float>(file))
        {
            // NaN isn't greater than 1 either, but must not pass.
            bool isInRange = Math.Abs(sample) <= 1;
            if (!isInRange) return false;
        }

        return true;
    }
}
