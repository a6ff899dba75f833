using static Plorn.SDKAuth.AuthV3CallbackCode;
using static Plorn.Tests.FakePlatform;

namespace Plorn.Tests;

public sealed class SignInTests
{
    const string Account = """{"jwt":"account-token","account_id":7,"account_id_str":"7","expire_at":99999999999}""";

    static readonly SDKAuthInitparameter Device = new()
    {
        Platform = Login.Platform.Anonymous,
        Account = "device-id",
        Password = "secret",
        Udid = "device-id",
    };

    static AuthResult SignIn(FakePlatform platform)
    {
        platform.Answers.TryAdd("one/authorize/anonymous", (200, Account));
        platform.Answers.TryAdd("one/authorize", (200, Account));
        return Await(done => SDKAuth.InitAndLoginV3(Device, done));
    }

    [Fact]
    public void A_device_registers_only_once_and_no_credentials_are_logged() => Run(platform =>
    {
        LogUtil.SetInternalLogEnable(true);
        Assert.Equal([AUTH_SUCCESS, AUTH_SUCCESS], [SignIn(platform).Code, SignIn(platform).Code]);
        LogUtil.SetInternalLogEnable(false);

        Assert.Equal("account-token", V3SDKManager.Instance.AccountToken);
        Assert.Single(platform.To("/authorize/anonymous"));
        Assert.All(platform.To("/authorize"), call => Assert.Contains("user=anonymous:device-id&password=secret", call.Body));
        Assert.DoesNotContain(Stage.Logged, line => new[] { "account-token", "device-id", "secret" }.Any(line.Text.Contains));
    });

    [Theory]
    [InlineData(200, """{"error_code":9011,"forbid_type":"0","forbid_until":"55"}""", AUTH_ACCOUNT_BANNED_ERROR, 55)]
    [InlineData(403, """{"error_code":"9006","forbid_type":1,"forbid_until":5}""", AUTH_DEVICE_BANNED_ERROR, -1)]
    [InlineData(200, """{"jwt":"x"}""", AUTH_UNKNOWN_ERROR, 0)]
    [InlineData(200, "<html>", AUTH_UNKNOWN_ERROR, 0)]
    public void A_refused_sign_in_fails_even_if_an_older_token_exists(
        int status, string body, SDKAuth.AuthV3CallbackCode expected, long until) => Run(platform =>
    {
        SignIn(platform);
        platform.Answers["one/authorize"] = platform.Answers["two/authorize"] = (status, body);
        platform.Answers["two/authorize/anonymous"] = (200, Account);

        Assert.Equal((expected, until), (SignIn(platform).Code, SDKAuth.GetCurrentAccountBannedTime()));
    });

    [Fact]
    public void A_failing_host_is_not_used_again() => Run(platform =>
    {
        platform.Answers["one/authorize/anonymous"] = (500, "");
        platform.Answers["two/authorize/anonymous"] = platform.Answers["two/authorize"] = (200, Account);

        Assert.Equal(AUTH_SUCCESS, SignIn(platform).Code);
        Assert.Equal("two:7666", Assert.Single(platform.To("/authorize")).Address.Authority);
    });

    [Theory]
    [InlineData("http://elsewhere/list", 0)]
    [InlineData("https://elsewhere/list", 1)]
    public void A_redirect_requires_https_and_forwards_no_credentials(string target, int followed) => Run(platform =>
    {
        SignIn(platform);
        platform.Answers["one/account/find"] = platform.Answers["one/sign"] = (302, target);

        Await(SDKAuth.AccountFind);
        var signing = Http2.PostForm("https://one/sign", Names.ServerName.Auth, new() { ["password"] = "secret" });
        Stage.Until(() => signing.IsCompleted);

        Assert.All(platform.To("/sign"), call => Assert.Equal("device-id", call.Udid));
        Assert.Equal(Enumerable.Repeat(((string?)null, (string?)null, ""), 2 * followed),
            platform.To("/list").Select(call => (call.Bearer, call.Udid, call.Body)));
    });

    [Fact]
    public void An_upload_reports_its_progress() => Run(platform =>
    {
        platform.Answers["one/file"] = (200, "");
        List<long> told = [];
        Http2.Post("https://one/file", Names.ServerName.Auth, new byte[40_000], (_, _, _) => told.Add(-1),
            uploadProgress: (sent, length) => told.Add(100 * sent / length));
        Stage.Until(() => told.Contains(-1));

        Assert.Equal([40, 81, 100, -1], told);
    });

    [Fact]
    public void Downloading_a_shared_picture_sends_its_host_no_credentials() => Run(platform =>
    {
        SignIn(platform);
        platform.Answers["stranger/picture.png"] = (200, "");

        List<byte[]> pictures = [];
        Skeln.DataTransferMgr.DownloadImage("https://stranger/picture.png", pictures.Add, null);
        Stage.Until(() => pictures.Count > 0);

        Assert.Equal((null, null), Assert.Single(platform.To("/picture.png").Select(call => (call.Bearer, call.Udid))));
    });

    [Fact]
    public void A_shared_picture_cant_call_services_on_the_readers_own_machine() => Run(platform =>
    {
        platform.Answers["127.0.0.1/batchlocate"] = (200, platform.Answers["127.0.0.1/batchlocate"].Body.Replace("auth2", "fileserver"));
        V3SDKManager.Instance.Init(V3SDKManager.Instance.appInfo, null);
        Stage.Until(() => Names.SharedInstance.GetServerUrl(Names.ServerName.Fileserver) == "https://one");

        List<string> refusals = [];
        Skeln.DataTransferMgr.DownloadImage("http://127.0.0.1:631/stop", null, refusals.Add);

        Assert.Single(refusals);
        Assert.Empty(platform.To("/stop"));
    });

    [Theory]
    [InlineData(8 << 20, true)]
    [InlineData((8 << 20) + 1, false)]
    public void A_shared_picture_of_more_than_eight_megabytes_is_refused(int length, bool isTaken) => Run(platform =>
    {
        platform.Answers["stranger/picture.png"] = (200, new string(' ', length));

        List<bool> ends = [];
        Skeln.DataTransferMgr.DownloadImage("https://stranger/picture.png", _ => ends.Add(true), _ => ends.Add(false));
        Stage.Until(() => ends.Count > 0);

        Assert.Equal([isTaken], ends);
    });

    [Fact]
    public void Tokens_are_kept_fresh_until_the_sign_out() => Run(platform =>
    {
        SignIn(platform);
        platform.Answers["one/authorize/character"] = (200, """{"jwt":"character-token"}""");
        platform.Answers["one/character/heartbeat"] = (200, "{}");
        platform.Answers["one/refresh/token"] = (200, """{"jwt":"renewed"}""");
        V3SDKManager.Instance.FireEvent(V3SDKManager.V3EventType.OnApplicationQuit);
        Assert.Equal(AUTH_SET_CHARACTER_SUCCESS, Await(done => SDKAuth.SetCharacterInfo(new() { CharacterId = "42" }, done)).Code);

        Host.Step(3600);
        Stage.Until(() => platform.To("/authorize/character").Length == 2 && platform.To("/character/heartbeat").Length > 0);
        Assert.Equal("renewed", platform.To("/authorize/character")[1].Bearer);
        Assert.Equal("character-token", platform.To("/character/heartbeat")[0].Bearer);

        SDKAuth.LogOutV3(null);
        Stage.Step(5);
        Assert.Equal(("", ""), (V3SDKManager.Instance.AccountToken, GlobalUtil.sCharacterJwtToken));
    });

    [Fact]
    public void A_device_that_slept_past_the_expiry_of_its_tokens_is_signed_in_again() => Run(platform =>
    {
        SignIn(platform);
        platform.Answers["one/authorize/character"] = (200, """{"jwt":"character-token"}""");
        Await(done => SDKAuth.SetCharacterInfo(new() { CharacterId = "42" }, done));

        foreach (string host in (string[])["one", "two"])
        {
            platform.Answers[$"{host}/order"] = platform.Answers[$"{host}/authorize/character"] = (401, "");
            platform.Answers[$"{host}/authorize"] = (200, Account.Replace("account-token", "new-token"));
        }

        Host.Step(1);
        var order = SDKCore.SendAsCharacter(Names.ServerName.Auth, "/order", SDKCore.Method.Post);
        Stage.Until(() => order.IsCompleted);

        Assert.Equal("new-token", platform.To("/authorize/character")[^1].Bearer);
    });

    [Theory]
    [InlineData("[]", """{"success":true}""", AUTH_SUCCESS)]
    [InlineData("[]", """{"success":false}""", AUTH_BIND_ACCOUNT_THIRD_CHANNEL_BIND_ERROR)]
    [InlineData("[]", "{}", AUTH_BIND_ACCOUNT_THIRD_CHANNEL_BIND_ERROR)]
    [InlineData("[1]", """{"success":true}""", AUTH_BIND_ACCOUNT_THIRD_CHANNEL_HAS_CHARACTERS)]
    public void A_channel_is_linked_only_without_characters_and_when_the_platform_agrees(
        string characters, string link, SDKAuth.AuthV3CallbackCode expected) =>
        Run(platform =>
        {
            SignIn(platform);
            SDKLogin.Register(new SDKAuthGoogle(new Google(null)));
            platform.Answers["one/authorize"] = (200, Account.Replace("account-token", "google-token"));
            platform.Answers["one/characters"] = (200, $$"""{"characters":{{characters}}}""");
            platform.Answers["one/account_link"] = (200, link);

            var google = new SDKAuthInitparameter { Platform = Login.Platform.GooglePlusV3, Udid = "device-id" };
            Assert.Equal(expected, Await(done => SDKAuth.BindAccountV3(google, done)).Code);
            Assert.Equal("google-token", Assert.Single(platform.To("/characters")).Bearer);
            Assert.All(platform.To("/account_link"), call => Assert.Equal("account-token", call.Bearer));
        });

    [Theory]
    [InlineData(Login.Platform.GooglePlusV3, "status: 12501", AUTH_USER_CANCEL)]
    [InlineData(Login.Platform.GooglePlusV3, null, AUTH_THIRD_CHANNEL_LOGIN_ERROR)]
    [InlineData(Login.Platform.Facebook, null, AUTH_THIRD_CHANNEL_LOGIN_ERROR)]
    [InlineData(Login.Platform.Apple, null, AUTH_UNKNOWN_ERROR)]
    public void A_channel_that_fails_or_is_missing_answers_at_once(
        Login.Platform channel, string? failure, SDKAuth.AuthV3CallbackCode expected) => Run(platform =>
    {
        if (failure != null) SDKLogin.Register(new SDKAuthGoogle(new Google(failure)));

        Assert.Equal(expected, Await(done => SDKAuth.InitAndLoginV3(new() { Platform = channel }, done)).Code);
        Assert.Empty(platform.To("/authorize"));
    });

    [Fact]
    public void A_mail_password_is_remembered_until_the_platform_refuses_it() => Run(platform =>
    {
        SignIn(platform);
        platform.Answers["one/email/verify/verification/code"] = (200, """{"email_password":"issued"}""");
        platform.Answers["one/characters"] = (200, """{"characters":[]}""");
        var mail = new SDKAuthInitparameter { Platform = Login.Platform.Email, MailAddress = "ann@example.org", Code = "1234" };

        Assert.Equal(AUTH_EMPTY_CHARACTER, Await(done => SDKAuth.InitAndLoginV3(mail, done)).Code);
        Assert.Contains("""user=email:ann@example.org&password={"password":"issued"}""", platform.To("/authorize")[^1].Body);
        Assert.True(SDKAuth.CheckLocalMailboxData());

        platform.Answers["one/authorize"] = (200, """{"error_code":5005}""");
        Assert.Equal(AUTH_MAILBOX_LOGIN_PASSWORD_INVALID, Await(done => SDKAuth.RefreshTokenV3(mail.Platform, done)).Code);
        Assert.False(SDKAuth.CheckLocalMailboxData());
    });

    [Fact]
    public void A_failed_lookup_is_tried_again_and_the_fall_back_serves_meanwhile() => Run(platform =>
    {
        List<bool> reports = [];
        var good = platform.Answers["127.0.0.1/batchlocate"];
        platform.Answers["127.0.0.1/batchlocate"] = (200, """{"servers":{"auth2":{"host":"one"}}}""");
        V3SDKManager.Instance.Init(V3SDKManager.Instance.appInfo, (success, _, _) => reports.Add(success));
        Stage.Until(() => reports.Count == 1);
        Assert.EndsWith("/plorn/Auth", Names.SharedInstance.GetServerUrl(Names.ServerName.Auth));

        platform.Answers["127.0.0.1/batchlocate"] = good;
        Host.Step(30);
        Stage.Until(() => reports.Count == 2);
        Assert.Equal([false, true], reports);
        Assert.Equal("https://one", Names.SharedInstance.GetServerUrl(Names.ServerName.Auth));
    });

    [Fact]
    public void The_device_id_is_stored_readable_only_by_its_user() => Stage.Run(() =>
    {
        string id = Foundation.GetUDID();

        string[] files = [.. Directory.GetFiles(Folders.Data).Where(path => File.ReadAllText(path).Contains(id))];
        Assert.NotEmpty(files);
        Assert.Equal(id, Foundation.GetUDID());
        if (!OperatingSystem.IsWindows())
            Assert.All(files, file => Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file)));
    });

    [Theory]
    [InlineData("a😀b😀😀", "a[1F600]b[1F600][1F600]")]
    [InlineData("👍🏽ok", "[1F44D_1F3FD]ok")]
    [InlineData("I ❤️ it", "I [2764_FE0F] it")]
    [InlineData("up ✊🏽", "up [270A_1F3FD]")]
    [InlineData("👨\u200D👩", "[1F468_200D_1F469]")]
    [InlineData("क्\u200Dष", "क्\u200Dष")]
    public void Emoji_become_tags(string text, string expected) =>
        Assert.Equal(expected, Foundation.ReplaceEmojiInStringWithTag(text, "[", "]"));

    sealed class Google(string? failure) : IGoogleSignIn
    {
        public Task<bool> Initialize(string clientId) => Task.FromResult(true);
        public Task<bool> Logout() => Task.FromResult(true);

        public Task<GoogleResult> Login() => Task.FromResult(failure == null
            ? new GoogleResult(new GoogleAccount("ann", "id-token", "ann@example.org", "{}"))
            : new GoogleResult(null, failure));
    }
}
