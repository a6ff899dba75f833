namespace LocalServer;

/// <summary>How the player is spoken to.</summary>
sealed class Speech
{
    /// <summary>The client's language code at the last login.</summary>
    public string Language { get; set; } = "";

    /// <summary>The player has come to the chat before.</summary>
    public bool IsWelcomed { get; set; }
}

static class SpeechSection
{
    extension(Player player)
    {
        public Speech Speech => player.Section<Speech>();
        public bool SpeaksChinese => player.Speech.Language is "cn" or "zh";
    }
}
