using Plorn.Utils;
using static Plorn.Tests.FakePlatform;

namespace Plorn.Tests;

public sealed class TranslationTests
{
    [Theory]
    [InlineData("""{"data":{"translations":[{"translatedText":"Hallo","language":"de","translator":"north"}]}}""", "Hallo by north", "")]
    [InlineData("""{"data":{"translations":[]}}""", "", "translate json list error")]
    [InlineData("""{"data":{"translations":[{"language":"de"},{"language":"de"}]}}""", "", "translate json error -> ")]
    [InlineData("""{"data":{}}""", "", "translate json error -> ")]
    [InlineData("Hallo", "", "translate json error -> ")]
    public void A_translation_into_one_language_names_its_engine(string answer, string expected, string error) => Run(platform =>
    {
        platform.Answer(Names.ServerName.Translate, "/translate", answer);
        GlobalUtil.sCharacterJwtToken = "character";
        var request = new SDKTranslate.Request { sourceText = "Hello & good = day #1", destinationLanguage = "de", format = "text" };

        var routine = SDKTranslate.Translate(request);
        Stage.Until(() => !routine.MoveNext());

        var response = request.response!;
        Assert.Equal(error == "", response.success);
        Assert.StartsWith(error, response.errorMessage);
        if (response.success)
            Assert.Equal(expected, $"{response.result["de"].translatedText} by {response.result["de"].translateChannel}");
        string asked = Assert.Single(platform.Calls, call => call.Address.AbsolutePath.EndsWith("/translate")).Address.Query;
        Assert.Contains("q=Hello%20%26%20good%20%3D%20day%20%231&", asked);
        Assert.Contains("format=text", asked);
        Assert.DoesNotContain("source=", asked);
    });
}
