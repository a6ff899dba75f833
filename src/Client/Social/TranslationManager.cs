namespace Plorn;

/// <summary>A text to translate, with its target languages.</summary>
public sealed class TranslationRequest
{
    public string sourceText = "";

    /// <summary>Language of the text, if known.</summary>
    public string sourceLanguages = "";

    public List<string> destinationLanguages = [];
}

public sealed class TranslationResponseItem
{
    public bool suceeded;
    public string sourceLanguage = "";
    public string soureceText = "";
    public string destinationLanguage = "";
    public string destinationText = "";
    public string errorMessage = "";
}

/// <param name="requested">False if nothing was sent. In that case, the only item contains the reason.</param>
public delegate void TranslationResponse(bool requested, List<TranslationResponseItem> responseList);

/// <summary>The platform's translation service. Sends a request for each language, and calls back when all have been answered.</summary>
public sealed class TranslationManager
{
    public static TranslationManager Instance { get; } = new();

    public async void Request(TranslationRequest request, TranslationResponse response)
    {
        if (GetRequestError(request) is { } problem)
        {
            response(false, [new() { errorMessage = problem }]);
            return;
        }

        var items = await Task.WhenAll(request.destinationLanguages.Select(language => Translate(request, language)));
        response(true, [.. items]);
    }

    static string? GetRequestError(TranslationRequest request)
    {
        if (request.destinationLanguages is []) return "translation: not specify destination languages";
        if (request.sourceText == "") return "translation: not specify source text";
        if (Utils.GlobalUtil.sCharacterJwtToken == "") return "translation: Character Jwt Token is empty";
        return null;
    }

    static async Task<TranslationResponseItem> Translate(TranslationRequest request, string language)
    {
        var answer = await SDKTranslate.Send(request.sourceText, language, request.sourceLanguages);
        var translation = answer.Members?.Object("data").List("translations") is [var first, ..] ? JsonMembers.Of(first) : null;
        return new()
        {
            suceeded = translation != null,
            soureceText = request.sourceText,
            sourceLanguage = translation?.Text("detectedSourceLanguage") ?? "",
            destinationLanguage = language,
            destinationText = translation?.Text("translatedText") ?? "translation error!",
        };
    }
}
