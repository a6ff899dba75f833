namespace LocalServer;

/// <summary>A value for a placeholder in a letter's texts, such as a number, a place or a text.</summary>
readonly record struct LetterArg(MailTextArg Value)
{
    public static implicit operator LetterArg(int number) => new(new() { type = MailTextArgTypeInt32, i32v = number });
    public static implicit operator LetterArg(long number) => new(new() { type = MailTextArgTypeInt64, i64v = number });
    public static implicit operator LetterArg(string text) => new(new() { type = MailTextArgTypeString, strv = text });
    public static implicit operator LetterArg(Coord place) => new(new() { type = MailTextArgTypeCoord, coordv = place });

    /// <summary>A key in the text tables, whose text is shown in the reader's language.</summary>
    public static LetterArg Text(string key) => new(new() { type = MailTextArgTypeLCString, strv = key });

    /// <summary>An alliance's tag, which is shown in brackets. If it is empty, nothing is shown.</summary>
    public static LetterArg Alliance(string shortName) => new(new() { type = MailTextArgTypeUnionNickname, strv = shortName });
}
