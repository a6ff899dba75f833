using System.Globalization;
using System.Text.RegularExpressions;
using AB;

namespace Testing;

[Collection(typeof(Releases)), Trait("Long", "yes")]
public sealed class UpdateTests
{
    const string TextsUrl = "/cdn/ConfigCodeDynamic/win32/{0}/ConfigCodeDynamicLoadAssetBundles/localization.ab";

    static readonly string[] Changed = ["domain.ab", "localization.ab", "LogoLoading.template.ab", "map.ab"];

    [Fact]
    public void A_packaged_program_runs_without_the_content_folder() => Play.BeforeStart(game =>
    {
        game.Start();
        game.UntilReady();

        string link = Content.ListFolder(Repo.Content).First(file => file.Path != file.Stored && file.Path.EndsWith(".svg")).Path;
        Assert.NotSame(ResourceMgr.DefaultSprite, ResourceMgr.LoadSprite(Path.ChangeExtension(link, ".png")));
        Assert.Equal("OK", LocalizationMgr.Get("MENU_ok_cap"));
    }, content: Releases.Old);

    [Fact]
    public void An_update_downloads_only_changed_files_and_only_once() => WithUpdate(game =>
    {
        game.Start();
        game.Within(5, () => game.IsShown("Message/Board"));
        double size = double.Parse(
            Regex.Match(game.Text("Board/Text"), @"update of (\d+\.\d+) MB").Groups[1].Value, CultureInfo.InvariantCulture);
        Assert.InRange(size / Changed.Sum(name => Releases.Bundle(name).Length / 1e6), .9, 1.1);
        Assert.Empty(Downloads(game));

        game.Click("Board/Confirm");
        game.UntilReady();
        Assert.Equal(Changed, Downloads(game));
        Assert.Equal("Aye", LocalizationMgr.Get("MENU_ok_cap"));
        Assert.Equal(600_000, ResourceMgr.LoadTextBytes(Releases.MapFile)!.Length);

        RestartWithoutPatch(game);
        Assert.Empty(Downloads(game));
        Assert.NotNull(LogoLoading.ins!.SceneObject.FindChild("Crest"));
        Assert.Equal("Aye", LocalizationMgr.Get("MENU_ok_cap"));
    });

    [Fact]
    public void The_bundles_of_the_plain_cdn_manifest_come_from_the_dynamic_root() => WithUpdate(game =>
    {
        game.Entrance["flag_debug"] = "";
        game.Script.ReplaceWeb("/cdn/dynamic/win32//DynamicLoadAssetBundles/localization.ab", new WebAnswer(503));
        Download(game);
        game.UntilReady();

        Assert.Equal(BundleLocationEnum.REMOTE_CDN, Bundles.GetBundleLocation("localization.ab"));
        Assert.Contains(Stage.Logged, line => line.Text.Contains("localization.ab failed: HTTP 503"));
        Assert.Equal("Aye", LocalizationMgr.Get("MENU_ok_cap"));
    });

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(9_000)]
    public void A_download_that_stays_cut_off_asks_the_player_and_then_starts_again(int length) => WithUpdate(game =>
    {
        string url = string.Format(TextsUrl, $"0.0.0.{game.Feature<CdnFeature>().Version}");
        game.Script.ReplaceWeb(url, new WebAnswer(200, Releases.Bundle("localization.ab")[..length]), times: 3);
        Download(game);

        game.Within(10, () => game.IsShown("Message/Board"));
        Assert.Equal(BootText.CannotDownload, game.Text("Board/Text"));
        Assert.Matches(@"^\d\.\d\dm/\d\.\d\dm$", game.Text("Bar/Text"));
        Assert.Contains("its hash doesn't match the manifest", Assert.Single(Stage.TakeErrors()));
        Assert.Empty(Directory.GetFiles(PackCache.Folder, "localization*"));

        game.Click("Board/Confirm");
        game.UntilReady();
        Assert.Equal("Aye", LocalizationMgr.Get("MENU_ok_cap"));
        Assert.Single(Downloads(game), "map.ab");
    });

    [Fact]
    public void Damaged_cache_files_are_downloaded_again() => WithUpdate(game =>
    {
        Download(game);
        game.UntilReady();
        File.WriteAllBytes(Directory.GetFiles(PackCache.Folder, "localization*").Single(), Releases.Bundle("domain.ab"));
        File.WriteAllText(Directory.GetFiles(PackCache.Folder + "manifests").Single(), "no manifest");

        RestartWithoutPatch(game);

        Assert.Contains("can't be read", Assert.Single(Stage.TakeErrors()));
        Assert.Equal(["localization.ab"], Downloads(game));
        Assert.Equal("Aye", LocalizationMgr.Get("MENU_ok_cap"));
    });

    [Fact]
    public void An_unwritable_cache_is_explained() => WithUpdate(game =>
    {
        string inTheWay = PackCache.Folder.TrimEnd('/');
        File.WriteAllText(inTheWay, "a plain file");
        Download(game);

        game.Within(5, () => game.IsShown("Message/Board"));
        Assert.Equal(BootText.CannotSave, game.Text("Board/Text"));
        Assert.NotEmpty(Stage.TakeErrors());

        File.Delete(inTheWay);
        game.Click("Board/Confirm");
        game.UntilReady();
    });

    [Fact]
    public void A_full_disk_leaves_no_half_file_and_is_reported() => WithUpdate(game =>
    {
        // Download everything first. With the map in the cache, the child process shows no question, which no one could click away.
        Download(game);
        game.UntilReady();
        File.Delete(Directory.GetFiles(PackCache.Folder, "localization*").Single());
        DeletePatches();

        // The runtime's write protection for its code also creates a large file, so turn it off.
        const string limit = "trap '' XFSZ; ulimit -f 16; export DOTNET_EnableWriteXorExecute=0";
        using var child = new ChildGame(game, Folders.Data, limit, "--bundles", Releases.Old);
        game.Until(() => child.HasEnded || child.Output.Contains("The update failed."));

        Assert.Contains("The update failed. Could not write", child.Output);
        Assert.Empty(Directory.GetFiles(PackCache.Folder, "localization*"));
    });

    [Fact]
    public void A_downloaded_patch_replaces_a_getter_and_a_method_at_the_next_start() => WithUpdate(game =>
    {
        Download(game);
        game.UntilReady();
        Assert.Equal(App.Version, AppInfo.Version);

        string setting = $"export SKELN_PATCH_KEY={PatchFile.EncodePublicKey(Releases.Key)}";
        using var child = new ChildGame(game, Folders.Data, setting, "--bundles", Releases.Old);
        game.Until(() => child.HasEnded);

        Assert.Single(child.Output.Split('\n'), "Patched start of VERSION:7.7.7.1");
    });

    [Theory]
    [InlineData("unsigned")]
    [InlineData("altered")]
    [InlineData("for another module")]
    [InlineData("without a key in the settings")]
    public void A_manually_placed_patch_is_refused_unless_properly_signed(string fault) => Play.BeforeStart(game =>
    {
        byte[] patch = PatchFile.Sign(fault == "for another module" ? "SDK" : Releases.Module, Releases.PatchAssembly, Releases.Key);
        if (fault == "altered") patch[^1] ^= 1;
        if (fault != "without a key in the settings")
            BuildSettings.Set("patch_key", PatchFile.EncodePublicKey(Releases.Key));
        GameFileUtil.Save(fault == "unsigned" ? Releases.PatchAssembly : patch, $"Patch/{HotPatches.FileName(Releases.Module)}");
        GameFileUtil.WriteFile("load_raw_patch.txt", "");

        game.Start();
        game.UntilReady();

        Assert.StartsWith("The patch for Framework is refused", Assert.Single(Stage.TakeErrors()));
        Assert.Equal(App.Version, AppInfo.Version);
    });

    [Fact]
    public void A_version_from_the_entrance_cant_be_used_as_a_path() => WithUpdate(game =>
    {
        (game.Entrance["res_version"], game.Entrance["flag_debug"]) = ("", "1.0.0./../server");
        game.Start();
        game.UntilReady();

        Assert.Contains("flag_debug isn't a plain name", Assert.Single(Stage.TakeErrors()));
        Assert.Empty(game.Feature<CdnFeature>().RequestedFiles);
    });

    [Fact]
    public void An_unreadable_manifest_is_not_kept() => WithUpdate(game =>
    {
        (game.Entrance["res_version"], game.Entrance["flag_debug"]) = ("", "2");
        string url = "/cdn/ConfigCodeDynamic/win32/2/ConfigCodeDynamicLoadAssetBundles/ConfigCodeDynamicLoadAssetBundles_size";
        game.Script.ReplaceWeb(url, new WebAnswer(200, Crypto.ZLib.Zip([1, 0, 0, 0])));
        game.Start();
        game.UntilReady();

        Assert.StartsWith("Deserialize bundleDatas failed", Assert.Single(Stage.TakeErrors()));
        Assert.False(Directory.Exists(PackCache.Folder));
    });

    [Fact]
    public void A_different_build_of_the_program_clears_the_downloads() => WithUpdate(game =>
    {
        Download(game);
        game.UntilReady();

        game.Quit();
        BuildSettings.Set("version_code", "2");
        game.Start();
        game.UntilReady();

        Assert.False(Directory.Exists(PackCache.Folder));
        Assert.Equal(("2", "OK"), (HotPatches.resBuildInfo, LocalizationMgr.Get("MENU_ok_cap")));
    });

    /// <summary>Runs the test with an old client, and a server that offers the new release.</summary>
    static void WithUpdate(Action<PlayDriver> test) => Play.BeforeStart(game =>
    {
        game.Feature<CdnFeature>().Folder = Releases.New;
        test(game);
    }, content: Releases.Old);

    static void Download(PlayDriver game)
    {
        game.Start();
        game.Within(5, () => game.IsShown("Message/Board"));
        game.Click("Board/Confirm");
    }

    /// <summary>A loaded patch can't be removed, so only a child process may load one.</summary>
    static void RestartWithoutPatch(PlayDriver game)
    {
        game.Quit();
        DeletePatches();
        game.Feature<CdnFeature>().Folder = Releases.New;
        game.Start();
        game.UntilReady();
    }

    static void DeletePatches()
    {
        GameFileUtil.FileRemove("_res_version.txt");
        CacheController.DeleteFolder(GameFileUtil.GetWritePath("SavedPatches"));
    }

    static string[] Downloads(PlayDriver game) =>
        [.. game.Feature<CdnFeature>().RequestedFiles.Where(name => name.EndsWith(".ab")).Order(StringComparer.OrdinalIgnoreCase)];
}
