namespace Plorn;

[Later("Social")]
public sealed class TranslationManager : Ins<TranslationManager>
{
    public void Request(TranslationRequest request, TranslationResponse? response) => response?.Invoke(false, [new()]);
}

public sealed class TranslationRequest
{
    public string sourceText = "", sourceLanguages = "";
    public List<string> destinationLanguages = [];
}

public sealed class TranslationResponseItem
{
    public bool suceeded;
    public string sourceLanguage = "", soureceText = "", destinationLanguage = "", destinationText = "", errorMessage = "";
}

public delegate void TranslationResponse(bool requested, List<TranslationResponseItem> responseList);
