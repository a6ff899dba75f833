namespace Plorn;

/// <summary>
/// The translation service for a single target language. Also supports a text format, and returns the engine that was used.
/// </summary>
public static class SDKTranslate
{
    public delegate void TranslateCallback(bool success, string message, string? data);

    public delegate void TranslateResponse(Response response);

    /// <summary>Calls back with the raw response.</summary>
    /// <param name="sourceLanguage">Empty if unknown.</param>
    public static void Translate(
        string sourceText, string destinationLanguage, TranslateCallback callback, string sourceLanguage = "", string format = "") =>
        Send(sourceText, destinationLanguage, sourceLanguage, format).Report(callback.Invoke);

    public static async void Translate(Request? request, TranslateResponse callback) => callback(await Ask(request));

    /// <summary>A routine that ends when <see cref="Request.response"/> has been set.</summary>
    public static IEnumerator Translate(Request request)
    {
        request.response = null;
        Translate(request, response => request.response = response);
        while (request.response == null) yield return null;
    }

    internal static Task<HttpAnswer> Send(string text, string language, string sourceLanguage, string format = "")
    {
        var question = new Dictionary<string, object?> { ["q"] = text, ["target"] = language };
        if (sourceLanguage != "") question["source"] = sourceLanguage;
        if (format != "") question["format"] = format;
        return SDKCore.SendAsCharacter(Names.ServerName.Translate, "/translate", SDKCore.Method.Get, question);
    }

    static async Task<Response> Ask(Request? request)
    {
        if (request == null) return new() { errorMessage = "request is empty" };
        if (request.sourceText == "") return new() { errorMessage = "request sourceText is empty" };
        if (request.destinationLanguage == "") return new() { errorMessage = "request destinationLanguage is empty" };

        var response = new Response { soureceText = request.sourceText, sourceLanguage = request.sourceLanguage };
        var answer = await Send(request.sourceText, request.destinationLanguage, request.sourceLanguage, request.format);
        response.errorMessage = answer.Success ? Read(answer, response.result) : answer.Message;
        response.success = answer.Success && response.errorMessage == "";
        return response;
    }

    /// <returns>An error message, or an empty string if the response is valid.</returns>
    static string Read(HttpAnswer answer, Dictionary<string, TranslationResponseItem> result)
    {
        const string fault = "translate json error -> ";
        if (answer.Members?.Object("data").List("translations") is not { } translations) return fault + "no translations";
        if (translations is []) return "translate json list error";

        foreach (object? entry in translations)
        {
            if (JsonMembers.Of(entry) is not { } item) return fault + "no translation";

            string language = item.Text("language");
            bool isNew = result.TryAdd(language, new()
            {
                translatedText = item.Text("translatedText"),
                destinationLanguage = language,
                translateChannel = item.Text("translator"),
                sourceLanguage = item.Text("detectedSourceLanguage"),
            });
            if (!isNew) return $"{fault}two translations for \"{language}\"";
        }

        return "";
    }

    public sealed class Request
    {
        public string sourceText = "", destinationLanguage = "";

        /// <summary>Optional.</summary>
        public string sourceLanguage = "", format = "";

        /// <summary>Set by the routine when it is complete.</summary>
        public Response? response;
    }

    public sealed class Response
    {
        public bool success;
        public string errorMessage = "", sourceLanguage = "", soureceText = "";

        /// <summary>Translations by language.</summary>
        public Dictionary<string, TranslationResponseItem> result = [];
    }

    public sealed class TranslationResponseItem
    {
        public string translatedText = "", destinationLanguage = "", sourceLanguage = "";

        /// <summary>The translation engine that was used.</summary>
        public string translateChannel = "";
    }
}
