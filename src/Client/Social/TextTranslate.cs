namespace Logic;

/// <summary>Shows the text beside it in the player's language, on request. Hiding the text lets it be translated anew.</summary>
public sealed class TextTranslate : Component
{
    public bool Translated { get; private set; }

    /// <param name="callBack">Gets the translation, if there is one.</param>
    public void Translate(Action<string>? callBack = null)
    {
        var text = SceneObject.Get<Text>();
        if (Translated) return;

        TranslationMgr.TranslateMessage(text.Value, (requested, answers) =>
        {
            Translated = true;
            var answer = answers.Find(answer => answer.destinationLanguage == TranslationMgr.GetCurrentLanguage());
            if (!requested || answer == null || text.Alive == null) return;

            if (!answer.suceeded)
            {
                D.Warning("The text isn't translated: {0}", answer.destinationText);
                return;
            }

            text.Value = answer.destinationText;
            callBack?.Invoke(answer.destinationText);
        });
    }

    protected override void OnDisable() => Translated = false;
}
