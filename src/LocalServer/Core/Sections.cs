using System.Buffers;
using System.Text;
using System.Text.Json;

namespace LocalServer;

/// <summary>
/// A saved file: one section for each class of state, under the class's name. Sections that no class asks for are kept. Only those that
/// were asked for since the last save are written anew, however much else there is.
/// </summary>
sealed class Sections
{
    /// <summary>Raise it when older programs would misread a file, and convert the older files where they are read.</summary>
    const int Version = 1;

    static readonly JsonWriterOptions layout = new() { Indented = true };

    readonly string path;

    /// <summary>When the file was written, and how long it is, as far as this program knows.</summary>
    (DateTime Time, long Length) stamp;

    /// <summary>All sections by name. Each is the JSON of the file until somebody asks for it, and its object from then on.</summary>
    readonly SortedDictionary<string, object> sections = [];

    /// <summary>The names of the sections that may have changed since the last save.</summary>
    readonly List<string> touched = [];

    /// <summary>What the file holds, by section.</summary>
    Dictionary<string, byte[]> saved = [];

    /// <summary>The whole file as this program has read or written it last, and as it was before that.</summary>
    byte[] content = [], former = [];

    /// <summary>What the file will hold after <see cref="Accept"/>, by section and as a whole; null while nothing is prepared.</summary>
    (Dictionary<string, byte[]> Texts, byte[] Content)? prepared;

    /// <summary>The next save writes the file even if nothing was touched.</summary>
    bool isOutdated;

    /// <param name="apart">Holds the sections whose classes are <see cref="SavedApartAttribute"/>.</param>
    /// <exception cref="LaterFileException">A later program has saved it.</exception>
    public Sections(string path, Sections? apart = null)
    {
        this.path = path;
        Apart = apart;
        stamp = StampOf(path);
        var file = SavedFile.Read(path, bytes => Parse(content = bytes, path));
        IsNew = file == null;
        foreach (var (name, section) in file ?? [])
        {
            sections[name] = section;
            saved[name] = Encoding.UTF8.GetBytes(section.GetRawText());
        }

        if (apart != null) MoveTo(apart);
    }

    public string Path => path;

    public Sections? Apart { get; }

    /// <summary>There is no file, or none that could be read.</summary>
    public bool IsNew { get; private set; }

    /// <summary>
    /// Somebody else has written the file since this program did: its folder is synchronized, and the game was played on at another
    /// computer, or the player has fetched a backup.
    /// </summary>
    /// <exception cref="IOException">It can't be read now.</exception>
    public bool IsReplaced()
    {
        var found = StampOf(path);
        if (found == stamp || found == default) return false;

        // Whoever copies a folder there and back changes only the times. A disk that was pulled out comes back without the last write.
        byte[] bytes = SafeFile.Read(path);
        if (bytes is []) return true; // A copy that has just begun. This program writes no empty file.

        bool isFormer = bytes.AsSpan().SequenceEqual(former);
        if (!isFormer && !bytes.AsSpan().SequenceEqual(content)) return true;

        isOutdated |= isFormer;
        stamp = found;
        return false;
    }

    /// <summary>How often it was written, so that what follows from it need not be worked out again until then.</summary>
    public int Writings { get; private set; }

    /// <summary>How often something was asked for that may be changed.</summary>
    public int Asked { get; private set; }

    /// <summary>What was asked for up to now. Set it back after work that has only looked, so that nothing counts as changed.</summary>
    public (int Asked, int Touched) Mark
    {
        get => (Asked, touched.Count);
        set
        {
            Asked = value.Asked;
            touched.RemoveRange(value.Touched, touched.Count - value.Touched);
        }
    }

    /// <param name="start">Is given the section if the file had none.</param>
    public T Get<T>(Action<T>? start = null) where T : class, new()
    {
        var home = HomeOf<T>();
        home.Touch(typeof(T).Name);
        return home.Find(start);
    }

    /// <summary>Gives a section for reading only: a change would not be saved.</summary>
    public T Peek<T>(Action<T>? start = null) where T : class, new() => HomeOf<T>().Find(start);

    /// <summary>The section of that class is this one from now on.</summary>
    public T Replace<T>(T section) where T : class
    {
        var home = HomeOf<T>();
        home.Touch(typeof(T).Name);
        home.sections[typeof(T).Name] = section;
        return section;
    }

    /// <summary>The first half of a save, with all that can fail for want of room. False when nothing has changed.</summary>
    /// <exception cref="IOException">The disk is full, or the place can't be written.</exception>
    public bool Prepare()
    {
        if (touched.Count == 0 && !isOutdated) return false;

        Dictionary<string, byte[]> changed = [];
        foreach (string name in touched.Where(sections.ContainsKey))
        {
            byte[] text = TextOf(name);
            if (!text.AsSpan().SequenceEqual(saved.GetValueOrDefault(name))) changed[name] = text;
        }

        if (changed.Count == 0 && !isOutdated)
        {
            touched.Clear();
            return false;
        }

        var texts = sections.Keys.ToDictionary(name => name, NewestTextOf);
        byte[] whole = Compose(texts);
        SavedFile.Prepare(path, whole);
        prepared = (texts, whole);
        return true;

        byte[] NewestTextOf(string name) => changed.GetValueOrDefault(name) ?? saved.GetValueOrDefault(name) ?? TextOf(name);
    }

    /// <summary>Counts what was prepared as saved, after the file has been swapped in.</summary>
    public void Accept()
    {
        former = content;
        (saved, content) = prepared!.Value;
        prepared = null;
        stamp = StampOf(path);
        IsNew = false;
        isOutdated = false;
        touched.Clear();
        Writings++;
    }

    /// <summary>Goes back to what is saved.</summary>
    public void TakeBack()
    {
        if (prepared != null) SafeFile.Discard(path);
        prepared = null;
        foreach (string name in touched)
        {
            if (saved.TryGetValue(name, out byte[]? text))
                sections[name] = JsonElement.Parse(text);
            else
                sections.Remove(name);
        }

        touched.Clear();
    }

    /// <summary>The text of the file as it was last saved.</summary>
    public string SavedText => Encoding.UTF8.GetString(Compose(saved));

    /// <summary>The text that the file would have if it were saved now.</summary>
    public string ToText() => Encoding.UTF8.GetString(Compose(sections.Keys.ToDictionary(name => name, TextOf)));

    /// <summary>
    /// Throws if the file is there and this program can't have it, as if it were read in earnest. What is damaged passes: for that there is
    /// help.
    /// </summary>
    /// <exception cref="LaterFileException">A later program has saved it.</exception>
    /// <exception cref="IOException">It can't be read now.</exception>
    public static void Expect(string path)
    {
        if (File.Exists(path)) ExpectVersion(SafeFile.Read(path), path);
    }

    /// <summary>Moves there what earlier programs have saved in this file.</summary>
    void MoveTo(Sections apart)
    {
        foreach (string name in SavedApartAttribute.Names.Where(sections.ContainsKey).ToArray())
        {
            sections.Remove(name, out object? section);
            saved.Remove(name, out byte[]? text);
            if (!apart.sections.TryAdd(name, section!)) continue;

            apart.saved[name] = text!;
            apart.isOutdated = true;
            isOutdated = true;
        }
    }

    static (DateTime Time, long Length) StampOf(string path) =>
        new FileInfo(path) is { Exists: true } file ? (file.LastWriteTimeUtc, file.Length) : default;

    /// <summary>The file that holds the section of that class.</summary>
    Sections HomeOf<T>() => Apart != null && SavedApartAttribute.IsOn<T>.Value ? Apart : this;

    T Find<T>(Action<T>? start) where T : class, new()
    {
        string name = typeof(T).Name;
        if (!sections.ContainsKey(name)) TakeOverFormer(typeof(T));
        if (sections.TryGetValue(name, out object? found))
        {
            if (found is not JsonElement kept) return (T)found;

            var restored = SaveFormat.Restore<T>(kept);
            sections[name] = restored;
            return restored;
        }

        var fresh = new T();
        sections[name] = fresh;
        start?.Invoke(fresh);
        return fresh;
    }

    /// <summary>Has the next save look at that section.</summary>
    void Touch(string name)
    {
        Asked++;
        if (!touched.Contains(name)) touched.Add(name);
    }

    /// <summary>The section as JSON, with the indents that it has in the file.</summary>
    byte[] TextOf(string name)
    {
        var text = new ArrayBufferWriter<byte>();
        using var writer = new Utf8JsonWriter(text, layout);
        writer.WriteStartObject();
        writer.WriteStartObject(nameof(SavedSections.Sections));
        writer.WritePropertyName(name);
        writer.Flush();
        int start = text.WrittenCount;
        JsonSerializer.Serialize(writer, sections[name], sections[name].GetType(), SaveFormat.Json);
        writer.Flush();
        return text.WrittenSpan[start..].ToArray();
    }

    static byte[] Compose(Dictionary<string, byte[]> texts)
    {
        var text = new ArrayBufferWriter<byte>(texts.Values.Sum(section => section.Length) + 1000);
        using var writer = new Utf8JsonWriter(text, layout);
        writer.WriteStartObject();
        writer.WriteNumber(nameof(SavedSections.Version), Version);
        writer.WriteStartObject(nameof(SavedSections.Sections));
        foreach (var (name, section) in texts.OrderBy(section => section.Key, StringComparer.Ordinal))
        {
            writer.WritePropertyName(name);
            writer.WriteRawValue(section, skipInputValidation: true);
        }

        writer.WriteEndObject();
        writer.WriteEndObject();
        writer.Flush();
        return text.WrittenSpan.ToArray();
    }

    /// <summary>A later program may have written all but the version in another way.</summary>
    static void ExpectVersion(byte[] bytes, string path)
    {
        Utf8JsonReader reader = new(bytes);
        try
        {
            bool isLater = reader.Read() && reader.Read() && reader.ValueTextEquals(nameof(SavedSections.Version))
                && reader.Read() && reader.TryGetInt32(out int version) && version > Version;
            if (isLater) throw new LaterFileException($"A later version of the game has saved {path}, and only that can open it.");
        }
        catch (Exception damage) when (damage is JsonException or InvalidOperationException)
        {
            // It isn't even the beginning of a saved game.
        }
    }

    /// <summary>Reads every section whose class is known, so that a damage shows here and not in the middle of the game.</summary>
    static Dictionary<string, JsonElement> Parse(byte[] bytes, string path)
    {
        ExpectVersion(bytes, path);
        var file = JsonSerializer.Deserialize<SavedSections>(bytes, SaveFormat.Json);
        if (file is not { Version: > 0, Sections: not null })
            throw new InvalidDataException("It is no saved game.");

        foreach (var (name, section) in file.Sections)
        {
            var type = typeof(Sections).Assembly.GetType($"LocalServer.{name}") ?? typeof(IMessage).Assembly.GetType($"cspb.{name}");
            if (type != null)
                _ = section.Deserialize(type, SaveFormat.Json) ?? throw new InvalidDataException($"{name} is empty.");
        }

        return file.Sections;
    }

    void TakeOverFormer(Type type)
    {
        foreach (string earlier in FormerlyAttribute.NamesOf(type))
        {
            if (sections.Remove(earlier, out object? kept)) sections[type.Name] = kept;
            if (saved.Remove(earlier, out byte[]? text)) saved[type.Name] = text;
        }
    }

    sealed record SavedSections(int Version, Dictionary<string, JsonElement> Sections);
}
