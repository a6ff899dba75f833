using System.Buffers;
using System.Text;
using System.Text.Json;

namespace LocalServer;

/// <summary>
/// A save file with one section per state class, named after the class. Sections without a matching class are kept. A save serializes only
/// the sections requested since the last one.
/// </summary>
sealed class Sections
{
    /// <summary>Increase it when older versions of the game would misread a file, and convert older files when reading them.</summary>
    const int Version = 1;

    static readonly JsonWriterOptions layout = new() { Indented = true };

    readonly string path;

    /// <summary>Last known write time and length of the file.</summary>
    (DateTime Time, long Length) stamp;

    /// <summary>All sections by name: objects, or the JSON from which <see cref="Find{T}"/> creates them.</summary>
    readonly SortedDictionary<string, object> sections = [];

    /// <summary>Names of the sections that may have changed since the last save.</summary>
    readonly List<string> touched = [];

    /// <summary>The JSON of each section as last saved.</summary>
    Dictionary<string, byte[]> saved = [];

    /// <summary>The whole file as this program last read or wrote it, and the version before that.</summary>
    byte[] content = [], former = [];

    /// <summary>Content of the file once <see cref="Commit"/> is called, by section and as a whole; null if no save is prepared.</summary>
    (Dictionary<string, byte[]> Texts, byte[] Content)? prepared;

    /// <summary>Makes the next save write the file even if no section was touched.</summary>
    bool isOutdated;

    /// <param name="apart">The separate file for sections with the <see cref="SavedApartAttribute"/>.</param>
    /// <exception cref="NewerFileException">The file was saved by a later version of the game.</exception>
    /// <exception cref="IOException">The file can't be read at the moment.</exception>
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

    /// <summary>True if there was neither an intact file nor an intact previous version, and nothing has been saved since.</summary>
    public bool IsNew { get; private set; }

    /// <summary>
    /// Whether another program has changed the content of the file: its folder is synchronized and the game was played on another computer,
    /// or the player has restored a backup. The content before the last save doesn't count.
    /// </summary>
    /// <exception cref="IOException">The file can't be read at the moment.</exception>
    public bool IsReplaced()
    {
        var found = StampOf(path);
        if (found == stamp || found == default) return false;

        // Copying a folder away and back only changes the times. A disk that was unplugged may come back without the last write.
        byte[] bytes = SafeFile.Read(path);
        if (bytes is []) return true; // A copy in progress: this program never writes an empty file.

        bool isFormer = bytes.AsSpan().SequenceEqual(former);
        if (!isFormer && !bytes.AsSpan().SequenceEqual(content)) return true;

        isOutdated |= isFormer;
        stamp = found;
        return false;
    }

    /// <summary>How often the file has been written. Callers can cache anything derived from it until this changes.</summary>
    public int Writings { get; private set; }

    /// <summary>How often a section was requested for changing it.</summary>
    public int Asked { get; private set; }

    /// <summary>The requests recorded so far. Restore this value after read-only work, so that nothing counts as changed.</summary>
    public (int Asked, int Touched) Mark
    {
        get => (Asked, touched.Count);
        set
        {
            Asked = value.Asked;
            touched.RemoveRange(value.Touched, touched.Count - value.Touched);
        }
    }

    /// <param name="start">Initializes the section if it has to be created.</param>
    public T Get<T>(Action<T>? start = null) where T : class, new()
    {
        var home = StorageOf<T>();
        home.Touch(typeof(T).Name);
        return home.Find(start);
    }

    /// <summary>Returns a section for reading only. Changes may not be saved unless <see cref="Get{T}"/> is called as well.</summary>
    public T Peek<T>(Action<T>? start = null) where T : class, new() => StorageOf<T>().Find(start);

    /// <summary>Replaces the section of this class, and returns the new one.</summary>
    public T Replace<T>(T section) where T : class
    {
        var home = StorageOf<T>();
        home.Touch(typeof(T).Name);
        home.sections[typeof(T).Name] = section;
        return section;
    }

    /// <summary>First half of a save: writes the new content next to the file. Returns false if nothing has changed.</summary>
    /// <exception cref="IOException">The disk is full, or the folder isn't writable.</exception>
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

        var texts = sections.Keys.ToDictionary(name => name, LatestTextOf);
        byte[] bytes = Compose(texts);
        SavedFile.Prepare(path, bytes);
        prepared = (texts, bytes);
        return true;

        byte[] LatestTextOf(string name) => changed.GetValueOrDefault(name) ?? saved.GetValueOrDefault(name) ?? TextOf(name);
    }

    /// <summary>Marks the prepared content as saved. Call it after the file has been swapped in.</summary>
    public void Commit()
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

    /// <summary>Restores the last saved state.</summary>
    public void RollBack()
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

    /// <summary>Text of the file as last saved.</summary>
    public string SavedText => Encoding.UTF8.GetString(Compose(saved));

    /// <summary>Returns the text that the file would have if it were saved now.</summary>
    public string ToText() => Encoding.UTF8.GetString(Compose(sections.Keys.ToDictionary(name => name, TextOf)));

    /// <summary>
    /// Throws if the file exists but can't be opened by this program. Damaged files pass, because the copy before the last write can
    /// replace them.
    /// </summary>
    /// <exception cref="NewerFileException">The file was saved by a later version of the game.</exception>
    /// <exception cref="IOException">The file can't be read at the moment.</exception>
    public static void CheckReadable(string path)
    {
        if (File.Exists(path)) CheckVersion(SafeFile.Read(path), path);
    }

    /// <summary>Moves sections that earlier versions saved in this file to the separate one.</summary>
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

    /// <summary>Returns the file that contains the section of this class.</summary>
    Sections StorageOf<T>() => Apart != null && SavedApartAttribute.IsOn<T>.Value ? Apart : this;

    T Find<T>(Action<T>? start) where T : class, new()
    {
        string name = typeof(T).Name;
        if (!sections.ContainsKey(name)) MigrateFormerNames(typeof(T));
        if (sections.TryGetValue(name, out object? found))
        {
            if (found is not JsonElement json) return (T)found;

            var restored = SaveFormat.Restore<T>(json);
            sections[name] = restored;
            return restored;
        }

        var fresh = new T();
        sections[name] = fresh;
        start?.Invoke(fresh);
        return fresh;
    }

    /// <summary>Marks a section to be checked for changes by the next save.</summary>
    void Touch(string name)
    {
        Asked++;
        if (!touched.Contains(name)) touched.Add(name);
    }

    /// <summary>Returns the section as JSON, indented as it is in the file.</summary>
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

    /// <summary>
    /// Throws if a later version of the game saved the file. Reads nothing but the version number, as the rest may have another format.
    /// </summary>
    static void CheckVersion(byte[] bytes, string path)
    {
        Utf8JsonReader reader = new(bytes);
        try
        {
            bool isLater = reader.Read() && reader.Read() && reader.ValueTextEquals(nameof(SavedSections.Version))
                && reader.Read() && reader.TryGetInt32(out int version) && version > Version;
            if (isLater)
                throw new NewerFileException($"{path} was saved by a later version of the game, and can only be opened with that.");
        }
        catch (Exception damage) when (damage is JsonException or InvalidOperationException)
        {
            // The file doesn't even start like a saved game, so it has no version.
        }
    }

    /// <summary>Deserializes every section named after a class, so that damage is found now and not in the middle of the game.</summary>
    static Dictionary<string, JsonElement> Parse(byte[] bytes, string path)
    {
        CheckVersion(bytes, path);
        var file = JsonSerializer.Deserialize<SavedSections>(bytes, SaveFormat.Json);
        if (file is not { Version: > 0, Sections: not null })
            throw new InvalidDataException("It isn't a saved game.");

        foreach (var (name, section) in file.Sections)
        {
            var type = typeof(Sections).Assembly.GetType($"LocalServer.{name}") ?? typeof(IMessage).Assembly.GetType($"cspb.{name}");
            if (type != null)
                _ = section.Deserialize(type, SaveFormat.Json) ?? throw new InvalidDataException($"{name} is empty.");
        }

        return file.Sections;
    }

    void MigrateFormerNames(Type type)
    {
        foreach (string earlier in FormerlyAttribute.NamesOf(type))
        {
            if (sections.Remove(earlier, out object? section)) sections[type.Name] = section;
            if (saved.Remove(earlier, out byte[]? text)) saved[type.Name] = text;
        }
    }

    sealed record SavedSections(int Version, Dictionary<string, JsonElement> Sections);
}
