using System.Text;
using System.Text.RegularExpressions;

namespace Client.Tests;

public class LocalizationTests
{
    static readonly string Folder = Path.Combine(Repo.Content, "Assets/Res/i18n");

    [Fact]
    public void A_text_table_keeps_whitespace_in_its_texts_but_not_in_its_keys()
    {
        var table = new TextTable();

        table.Read(new MemoryStream(Encoding.UTF8.GetBytes("header\tskipped\r\n a \tfirst\r\nno tab\r\na\t one\ttwo \r\n")));

        Assert.Equal(["LC_a"], table.Keys);
        Assert.Equal((" one\ttwo ", null), (table.Find("LC_a"), table.Find("a", addPrefix: false)));
    }

    [Theory]
    [InlineData("MENU_confirm_cap", "en", "Confirm")]
    [InlineData("LC_MENU_confirm_cap", "cn", "确认")]
    [InlineData("MENU_confirm_cap", "ar", "تأكيد")]
    [InlineData("ErrCodeServerNotFound", "en", "We couldn't find this server")]
    [InlineData("LC_No_such_key", "en", "LC_No_such_key")]
    public void A_key_returns_its_text_or_itself(string key, string language, string text) =>
        Modules.Run(() => Assert.Equal(text, LocalizationMgr.Get(key, language)));

    [Fact]
    public void The_chosen_language_is_remembered_and_faults_show_the_key() => Modules.Run(() =>
    {
        LocalizationMgr.SetLocalizationLanguage("cn");
        LocalizationMgr.CurrentLanguage = "en";
        LocalizationMgr.Init("Res/i18n/");

        Assert.Equal("CN", LocalizationMgr.Language);
        Assert.Equal("城堡3级开放", LocalizationMgr.Format("Open_hq", 3));
        Assert.Equal("Open_hq", LocalizationMgr.Format("Open_hq"));
        Assert.Equal(["Open_hq", "Open_hq"], [LocalizationMgr.Get("Open_hq", "xx"), LocalizationMgr.Get("Open_hq", "xx")]);
        Assert.Equal(2, Stage.TakeErrors().Length);
    });

    [Theory]
    [InlineData("en", """{"typ":"lc","txt":"Open_hq","args":[{"typ":"int","val":7654321}]}""", "Opens at castle level 7,654,321")]
    [InlineData("en", """{"typ":"lc","txt":"Open_hq","args":[{"typ":""}]}""", "")]
    [InlineData("cn", """{"typ":"int","val":7654321}""", "765 4321")]
    [InlineData("en", """{"typ":"int","val":-123}""", "-123")]
    [InlineData("en", """{"typ":"float","val":1234.5,"precision":2}""", "1,234.50")]
    [InlineData("en", """{"typ":"percent","val":0.125,"precision":1}""", "12.5%")]
    [InlineData("de", """{"typ":"percent","val":0.125,"precision":1}""", "12.5")]
    [InlineData("en", """{"typ":"int_unit","val":1000,"precision":1}""", "1000.0")]
    [InlineData("en", """{"typ":"int_unit","val":1500,"precision":1}""", "1.5 K")]
    [InlineData("cn", """{"typ":"int_unit","val":25000000,"precision":0}""", "2500 万")]
    [InlineData("en", """{"typ":"float_no_comma","val":12345,"precision":2}""", "1.23")]
    [InlineData("en", "LC_MENU_confirm_cap", "Confirm")]
    [InlineData("en", "plain words", null)]
    [InlineData("en", """{"typ":"lc","txt":"Open_hq","args":[]}""", null)]
    [InlineData("en", """{"typ":"lc","txt":"Open_hq","args":7}""", null)]
    [InlineData("en", """{"typ":"int","val":[]}""", null)]
    [InlineData("en", """{"typ":"float","val":1,"precision":999999999}""", null)]
    [InlineData("en", """{"typ":"other"}""", null)]
    [InlineData("ar", """{"typ":"int_unit","val":1500,"precision":1}""", null)]
    public void A_server_text_is_rendered_or_left_as_it_is(string language, string source, string? rendered) => Modules.Run(() =>
    {
        LocalizationMgr.CurrentLanguage = language;
        Assert.Equal(rendered ?? source, LocalizationMgr.Parse(source));
    });

    [Theory]
    [InlineData("en")]
    [InlineData("cn")]
    public void Every_key_that_code_or_templates_name_has_a_text(string language)
    {
        var table = Read(Path.Combine(Folder, $"{language}.tsv"));
        var inCode = Matches(Path.Combine(Repo.Content, "../src"), "*.cs",
            string.Join(
                '|', """(?<=LocalizationMgr\.(Get|GetUIString|Format)\(")\w+(?="[,)])""", """(?<=")LC_\w*[^\W_](?="(?! \+))""",
                """(?<=\[PopupText\("[^"]*", (Key = )?")\w+(?=")"""));
        var inTemplates = Matches(Repo.Content, "*.xml", """(?<= (key|hint|m_Key)=")[A-Za-z]\w*(?=")""");

        var missing = inCode.Concat(inTemplates).Where(use => string.IsNullOrEmpty(table.Find(use.Key))).Distinct().ToList();

        Assert.NotEmpty(inCode);
        Assert.NotEmpty(inTemplates);
        Assert.True(missing.Count == 0, $"{language}.tsv lacks:\n{string.Join('\n', missing)}");
    }

    [Fact]
    public void Every_text_has_the_placeholders_of_its_English_one()
    {
        var english = Read(Path.Combine(Folder, "en.tsv"));

        var odd = from file in Directory.GetFiles(Folder, "*.tsv")
                  let table = Read(file)
                  from key in table.Keys
                  where english.Find(key) is not { } original || Placeholders(original) != Placeholders(table.Find(key)!)
                  select $"{Path.GetFileName(file)}: {key}";

        Assert.Empty(odd);

        static string Placeholders(string text) =>
            string.Concat(Regex.Matches(text, @"\{\d+").Select(match => match.Value).Distinct().Order());
    }

    static TextTable Read(string file)
    {
        var table = new TextTable();
        table.Read(File.OpenRead(file));
        return table;
    }

    static List<(string Key, string File)> Matches(string folder, string files, string pattern) =>
    [
        .. from file in Directory.EnumerateFiles(folder, files, SearchOption.AllDirectories)
           from match in Regex.Matches(File.ReadAllText(file), pattern)
           select (match.Value, Path.GetFileName(file)),
    ];
}
