using System.Globalization;
using System.Text.Json;

namespace cspb;

public partial class RankItem
{
    bool isMetaRead;
    RankMeta? readMeta;

    /// <summary>The parsed content of <see cref="meta"/>, cached at the first access. Null if that isn't a JSON object.</summary>
    public RankMeta? Meta
    {
        get
        {
            if (!isMetaRead) readMeta = RankMeta.Read(meta);
            isMetaRead = true;
            return readMeta;
        }
    }
}

/// <summary>A player or alliance in a ranking. Values that the server omits or sends in a different format are null, 0 or false.</summary>
public sealed class RankMeta
{
    public string? PlayerName { get; private init; }
    public string? UnionName { get; private init; }

    /// <summary>The alliance's tag.</summary>
    public string? UnionNickName { get; private init; }

    public uint UnionFlag { get; private init; }

    /// <summary>Null if the server omits it; 0 if it isn't a number.</summary>
    public int? AvatarCfgID { get; private init; }

    /// <summary>The address of an uploaded picture to show instead of the avatar.</summary>
    public string? CustomHead { get; private init; }

    /// <inheritdoc cref="AvatarCfgID"/>
    public int? NationalFlag { get; private init; }

    public bool IsForeverCard { get; private init; }
    public bool IsRobot { get; private init; }
    public int HeroID { get; private init; }

    /// <summary>When the player's battle pass ends, in seconds of the server clock.</summary>
    public long BPInvalidTime { get; private init; }

    internal static RankMeta? Read(string json)
    {
        if (json == "") return null;

        try
        {
            using var document = JsonDocument.Parse(json);
            return document.RootElement.ValueKind == JsonValueKind.Object ? Read(document.RootElement) : null;
        }
        catch (JsonException)
        {
            // The ranking has placeholder texts and pictures for this case.
            return null;
        }
    }

    static RankMeta Read(JsonElement json)
    {
        return new()
        {
            PlayerName = Text("PlayerName"),
            UnionName = Text("UnionName"),
            UnionNickName = Text("UnionNickName"),
            UnionFlag = (uint)Math.Clamp(Number("UnionFlag") ?? 0, 0, uint.MaxValue),
            AvatarCfgID = (int?)Number("AvatarCfgID"),
            CustomHead = Flag("useCustomHead") ? Text("customHead") : null,
            NationalFlag = (int?)Number("nationalFlag"),
            IsForeverCard = Flag("isForeverCard"),
            IsRobot = Flag("isRobot") || string.Equals(Text("isRobot"), "true", StringComparison.OrdinalIgnoreCase),
            HeroID = (int)(Number("HeroID") ?? 0),
            BPInvalidTime = Number("BPInvalidTime") ?? 0,
        };

        string? Text(string name) =>
            json.TryGetProperty(name, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString() : null;

        bool Flag(string name) => json.TryGetProperty(name, out var value) && value.ValueKind == JsonValueKind.True;

        long? Number(string name)
        {
            if (!json.TryGetProperty(name, out var value)) return null;

            string text = value.ValueKind == JsonValueKind.String ? value.GetString()! : value.GetRawText();
            return long.TryParse(text, CultureInfo.InvariantCulture, out long number) ? number : 0;
        }
    }
}
