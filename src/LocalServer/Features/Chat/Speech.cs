namespace LocalServer;

/// <summary>What the server needs to know to talk to the player.</summary>
sealed class Speech
{
    /// <summary>The client's language code at the last login.</summary>
    public string Language { get; set; } = "";

    /// <summary>Whether the player has already been welcomed in the chat.</summary>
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
