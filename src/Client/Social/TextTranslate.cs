namespace Logic;

/// <summary>Shows the text beside it in the player's language, on request. Hiding the text lets it be translated anew.</summary>
public sealed class TextTranslate : Component
{
    public bool Translated { get; private set; }

    /// <param name="callBack">Gets the translation, if there is one.</param>
    /// <param name="failed">Called when there is none. Without it the player is told.</param>
    public void Translate(Action<string>? callBack = null, Action? failed = null)
    {
        var text = SceneObject.Get<Text>();
        if (Translated) return;

        string asked = WordsOf(text);
        TranslationMgr.TranslateMessage(asked, OnAnswer);

        void OnAnswer(bool requested, List<TranslationResponseItem> answers)
        {
            // The place may show another text by now.
            if (text.Alive == null || WordsOf(text) != asked) return;

            var answer = answers.Find(each => each.destinationLanguage == TranslationMgr.GetCurrentLanguage());
            if (requested && answer is { suceeded: true })
            {
                Show(answer.destinationText);
                return;
            }

            D.Warning("The text isn't translated: {0}", answer?.destinationText ?? answers.FirstOrDefault()?.errorMessage);
            if (failed != null)
                failed();
            else
                FloatTips.FloatKey("Common_no_translation");
        }

        void Show(string translation)
        {
            if (translation == asked && failed == null) FloatTips.FloatKey("Common_own_language");
            Translated = true;
            text.Value = translation;
            callBack?.Invoke(translation);
        }
    }

    /// <summary>Called when the place shows another text.</summary>
    public void Forget() => Translated = false;

    protected override void OnDisable() => Forget();

    /// <summary>The text with the tags of its emoji and links, so that the translation has them, too.</summary>
    static string WordsOf(Text text) => text.Alive is SkelnRichText rich ? rich.Source : text.Value;
}
