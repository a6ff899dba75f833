using System.Globalization;
using System.Text.Json;

namespace cspb;

public partial class RankItem
{
    bool isMetaRead;
    RankMeta? readMeta;

    /// <summary>What <see cref="meta"/> tells, as it was at the first reading. Null if that is no JSON object.</summary>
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

/// <summary>Who stands in a place of a ranking. What the server leaves out, or sends in another shape, is null, 0 or false.</summary>
public sealed class RankMeta
{
    public string? PlayerName { get; private init; }
    public string? UnionName { get; private init; }

    /// <summary>The alliance's tag.</summary>
    public string? UnionNickName { get; private init; }

    public uint UnionFlag { get; private init; }

    /// <summary>Null if the server names none; 0 if what it names is no number.</summary>
    public int? AvatarCfgID { get; private init; }

    /// <summary>The address of an uploaded picture that is shown in place of the avatar.</summary>
    public string? CustomHead { get; private init; }

    /// <inheritdoc cref="AvatarCfgID"/>
    public int? NationalFlag { get; private init; }

    public bool IsForeverCard { get; private init; }
    public bool IsRobot { get; private init; }
    public int HeroID { get; private init; }

    /// <summary>In seconds.</summary>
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
            // Whoever shows the place has texts and pictures for somebody unknown.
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
