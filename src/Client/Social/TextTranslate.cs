namespace Logic;

/// <summary>Translates the text on the same object on request. After the text has been hidden, it can be translated again.</summary>
public sealed class TextTranslate : Component
{
    public bool Translated { get; private set; }

    /// <param name="callBack">Called with the translation, if there is one.</param>
    /// <param name="failed">Called if there is no translation. If null, a toast is shown instead.</param>
    public void Translate(Action<string>? callBack = null, Action? failed = null)
    {
        var text = SceneObject.Get<Text>();
        if (Translated) return;

        string sourceText = SourceTextOf(text);
        TranslationMgr.TranslateMessage(sourceText, OnAnswer);

        void OnAnswer(bool requested, List<TranslationResponseItem> answers)
        {
            // The object may show a different text by now.
            if (text.Alive == null || SourceTextOf(text) != sourceText) return;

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
            if (translation == sourceText && failed == null) FloatTips.FloatKey("Common_own_language");
            Translated = true;
            text.Value = translation;
            callBack?.Invoke(translation);
        }
    }

    /// <summary>Must be called when the object shows a different text.</summary>
    public void ResetTranslation() => Translated = false;

    protected override void OnDisable() => ResetTranslation();

    /// <summary>Returns the text with the tags of its emoji and links, so that the translation contains them as well.</summary>
    static string SourceTextOf(Text text) => text.Alive is SkelnRichText rich ? rich.Source : text.Value;
}
