using System.Text;
using System.Text.Json;

namespace LocalServer;

/// <summary>A saved file: one section for each class of state, under the class's name. Sections that no class asks for are kept.</summary>
sealed class Sections
{
    /// <summary>Raise it when older programs would misread a file, and convert the older files where they are read.</summary>
    const int Version = 1;

    readonly string path;
    bool isPrepared;

    /// <summary>What the file holds, and what it is about to hold.</summary>
    string saved = "", prepared = "";

    SortedDictionary<string, object> sections = [];
    bool touched;

    /// <exception cref="LaterFileException">A later program has saved it.</exception>
    public Sections(string path)
    {
        this.path = path;
        saved = SavedFile.Read(path, bytes =>
        {
            string text = Encoding.UTF8.GetString(bytes);
            sections = Parse(text);
            return text;
        }) ?? "";
    }

    public string Path => path;

    /// <summary>There is no file, or none that could be read.</summary>
    public bool IsNew => saved == "";

    /// <summary>How often it was written, so that what follows from it need not be worked out again until then.</summary>
    public int Writings { get; private set; }

    /// <summary>How often something was asked for that may be changed.</summary>
    public int Asked { get; private set; }

    /// <summary>Give it back after work that has only looked: what that has asked for doesn't count as changed.</summary>
    public (int Asked, bool Touched) Mark
    {
        get => (Asked, touched);
        set => (Asked, touched) = value;
    }

    /// <param name="start">Is given the section if the file had none.</param>
    public T Get<T>(Action<T>? start = null) where T : class, new()
    {
        Asked++;
        touched = true;
        return Peek(start);
    }

    /// <summary>Only to look at: a change would not be saved.</summary>
    public T Peek<T>(Action<T>? start = null) where T : class, new()
    {
        string name = typeof(T).Name;
        if (!sections.ContainsKey(name)) TakeOverFormer(typeof(T));
        if (sections.TryGetValue(name, out object? found))
        {
            if (found is JsonElement kept) sections[name] = found = SaveFormat.Restore<T>(kept)!;
            return (T)found;
        }

        var fresh = new T();
        sections[name] = fresh;
        start?.Invoke(fresh);
        return fresh;
    }

    /// <summary>The first half of a save, with all that can fail for want of room. False when nothing has changed.</summary>
    /// <exception cref="IOException">The disk is full, or the place can't be written.</exception>
    public bool Prepare()
    {
        if (!touched) return false;

        prepared = ToText();
        touched = prepared != saved;
        if (touched) SavedFile.Prepare(path, Encoding.UTF8.GetBytes(prepared));
        return isPrepared = touched;
    }

    /// <summary>The second half, after the file has been swapped in.</summary>
    public void Accept()
    {
        (saved, touched, isPrepared) = (prepared, false, false);
        Writings++;
    }

    /// <exception cref="IOException">The disk is full, or the place can't be written.</exception>
    public void Save()
    {
        if (!Prepare()) return;

        SavedFile.Commit(path);
        Accept();
    }

    /// <summary>Everything is again as it was saved.</summary>
    public void TakeBack()
    {
        if (!touched) return;

        if (isPrepared) SafeFile.Discard(path);
        isPrepared = false;
        sections = IsNew ? [] : Parse(saved);
        touched = false;
    }

    public string ToText() => SaveFormat.ToText(new Layout(Version, sections));

    /// <summary>Reads every section whose class is known, so that a damage shows here and not in the middle of the game.</summary>
    static SortedDictionary<string, object> Parse(string text)
    {
        var file = JsonSerializer.Deserialize<Layout>(text, SaveFormat.Json);
        if (file is not { Version: > 0, Sections: not null }) throw new InvalidDataException("It is no saved game.");
        if (file.Version > Version) throw new LaterFileException("A later version of the game has saved this file.");

        foreach (var (name, section) in file.Sections)
        {
            var type = typeof(Sections).Assembly.GetType($"LocalServer.{name}") ?? typeof(IMessage).Assembly.GetType($"cspb.{name}");
            if (type != null) _ = ((JsonElement)section).Deserialize(type, SaveFormat.Json) ?? throw new InvalidDataException($"{name} is empty.");
        }
        return file.Sections;
    }

    void TakeOverFormer(Type type)
    {
        foreach (string earlier in FormerlyAttribute.NamesOf(type))
            if (sections.Remove(earlier, out object? kept)) sections[type.Name] = kept;
    }

    sealed record Layout(int Version, SortedDictionary<string, object> Sections);
}
