namespace LocalServer;

/// <summary>The translation service. It can only translate what neighbours say, and what their alliances write about themselves.</summary>
sealed class TranslationFeature(World world, NeighbourFeature neighbours)
{
    public const string Root = "/plorn/Translate";

    readonly Phrases phrases = new(world.Tables);

    [Route($"{Root}/translate")]
    public object Translate(WebCall call)
    {
        // Don't return the original text, because the client would show it as a translation.
        if (TranslationsOf(call["q"])?.GetValueOrDefault(call["target"]) is not { } translated)
            return new WebAnswer(404, "Translation isn't available on this server.");

        var translation = new { translatedText = translated, detectedSourceLanguage = "", translator = "home", language = call["target"] };
        return new { data = new { translations = new[] { translation } } };
    }

    Dictionary<string, string>? TranslationsOf(string text)
    {
        // Some alliances write in a language that isn't used anywhere else in the game.
        if (neighbours.Alliances.FirstOrDefault(alliance => alliance.Manifesto == text) is { } writer)
            return Phrases.Named(world.Tables, $"Neighbour_manifesto_{writer.Tag}").Fill();

        foreach (var phrase in phrases.All)
            if (phrase.Match(text) is { } values) return phrase.Fill(values);

        return null;
    }
}
