using System.Globalization;
using Crypto;

namespace AB;

public enum BundleLocationEnum { NONE, IN_PACK, REMOTE_CDN, REMOTE_DYNAMIC, REMOTE_CONFIG_CODE_DYNAMIC, REMOTE_RANDOM_MAP_DYNAMIC }

/// <summary>One bundle file.</summary>
/// <param name="bundleHash128">Hash of the file, as returned by <see cref="PackCache.HashOf"/>.</param>
/// <param name="bundleDependencies">Bundles that must be open as well.</param>
public sealed record BundleData(string bundleName, UInt128 bundleHash128, long bundleSize, string[] bundleDependencies)
{
    /// <summary>Not stored in the manifest file: it depends on which manifest lists the bundle.</summary>
    public BundleLocationEnum bundleLocation { get; init; }

    public string bundleHash => $"{bundleHash128:x32}";
}

/// <summary>Location of an asset.</summary>
public sealed record BundleName(string bundleName, bool atlasSprite = false, string atlasName = "", string spriteName = "");

/// <summary>A manifest, which lists the bundles and the bundle of each asset.</summary>
public sealed class BundleDatas
{
    public Dictionary<string, BundleData> Datas { get; } = [];
    public Dictionary<string, BundleName> Names { get; } = [];

    /// <summary>Reads a manifest file, which is the payload packed by <see cref="ZLib"/>. Returns null if the payload is damaged.</summary>
    /// <exception cref="InvalidDataException">The file can't be unpacked.</exception>
    public static BundleDatas? FromFile(byte[] file) => Deserialize(ZLib.UnZip(file));

    /// <summary>Returns null, with a line in the log, if any part of the payload can't be read.</summary>
    public static BundleDatas? Deserialize(byte[] payload)
    {
        var manifest = new BundleDatas();
        using var reader = new BinaryReader(new MemoryStream(payload));
        try
        {
            for (int left = reader.ReadInt32(); left > 0; left--)
                manifest.Datas.Add(reader.ReadString(), ReadData(reader));
            for (int left = reader.ReadInt32(); left > 0; left--)
                manifest.Names.Add(reader.ReadString(), ReadName(reader));
            return manifest;
        }
        catch (Exception damage) when (damage is IOException or FormatException or ArgumentException or OverflowException)
        {
            D.Error($"Deserialize bundleDatas failed: {damage.Message}");
            return null;
        }
    }

    public byte[] ToFile() => ZLib.Zip(Serialize());

    public byte[] Serialize()
    {
        var payload = new MemoryStream();
        var writer = new BinaryWriter(payload);
        writer.Write(Datas.Count);
        foreach (var (key, data) in Datas)
        {
            writer.Write(key);
            WriteData(writer, data);
        }

        writer.Write(Names.Count);
        foreach (var (path, name) in Names)
        {
            writer.Write(path);
            WriteName(writer, name);
        }

        return payload.ToArray();
    }

    static void WriteData(BinaryWriter writer, BundleData data)
    {
        writer.Write(data.bundleHash);
        writer.Write(data.bundleName);
        writer.Write(data.bundleDependencies.Length);
        foreach (string dependency in data.bundleDependencies) writer.Write(dependency);
        writer.Write(data.bundleSize);
    }

    static BundleData ReadData(BinaryReader reader)
    {
        var hash = UInt128.Parse(reader.ReadString(), NumberStyles.AllowHexSpecifier);
        string name = ReadShared(reader);
        if (!GameFileUtil.IsPlainName(name))
            throw new FormatException($"\"{name}\" isn't a plain file name.");

        int count = reader.ReadInt32();
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        List<string> dependencies = [];
        while (dependencies.Count < count) dependencies.Add(ReadShared(reader));
        return new(name, hash, reader.ReadInt64(), [.. dependencies]);
    }

    static void WriteName(BinaryWriter writer, BundleName name)
    {
        writer.Write(name.atlasSprite);
        writer.Write(name.bundleName);
        writer.Write(name.atlasName);
        writer.Write(name.spriteName);
    }

    static BundleName ReadName(BinaryReader reader)
    {
        bool atlasSprite = reader.ReadBoolean();
        return new(ReadShared(reader), atlasSprite, ReadShared(reader), ReadShared(reader));
    }

    static string ReadShared(BinaryReader reader) => string.Intern(reader.ReadString());
}
