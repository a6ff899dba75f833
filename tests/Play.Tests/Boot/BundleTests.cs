using System.IO.Compression;
using AB;
using static AB.BundleLocationEnum;
using Assets = AB.Assets;

namespace Testing;

public sealed class BundleTests
{
    static readonly byte[] Payload =
    [
        1, 0, 0, 0, 1, .. "a"u8, 32, .. "0000000000000000000000000000002a"u8, 1, .. "a"u8, 1, 0, 0, 0, 1, .. "b"u8, 5, 1, 0, 0, 0, 0, 0, 0,
        1, 0, 0, 0, 1, .. "p"u8, 1, 1, .. "a"u8, 1, .. "x"u8, 1, .. "y"u8,
    ];

    [Fact]
    public void A_manifest_has_the_expected_layout()
    {
        var manifest = BundleDatas.Deserialize(Payload)!;

        var bundle = manifest.Datas["a"];
        Assert.Equal(((UInt128)42, 261L, "b"), (bundle.bundleHash128, bundle.bundleSize, bundle.bundleDependencies.Single()));
        Assert.Equal(new BundleName("a", atlasSprite: true, "x", "y"), manifest.Names["p"]);
        Assert.Equal(Payload, manifest.Serialize());
    }

    [Fact]
    public void A_truncated_manifest_or_one_with_paths_is_refused_entirely() => Stage.Run(() =>
    {
        for (int length = 0; length < Payload.Length; length++)
            Assert.Null(BundleDatas.Deserialize(Payload[..length]));
        Assert.Null(BundleDatas.Deserialize(Manifest(("../a", 1, [])).Serialize()));
        Assert.Equal(Payload.Length + 1, Stage.TakeErrors().Length);
    });

    [Fact]
    public void A_shipped_bundle_stays_while_its_hash_is_the_same() => Stage.Run(() =>
    {
        Bundles.MergeBundleManifest(Manifest(("same", 1, []), ("changed", 1, []), ("twice", 1, [])), IN_PACK);
        Bundles.MergeBundleManifest(Manifest(("SAME", 1, []), ("changed", 2, []), ("twice", 2, [])), REMOTE_CDN);
        Bundles.MergeBundleManifest(Manifest(("twice", 2, [])), REMOTE_DYNAMIC);

        Assert.Equal([IN_PACK, REMOTE_CDN, REMOTE_DYNAMIC], new[] { "same", "changed", "twice" }.Select(Bundles.GetBundleLocation));
        Assert.Equal(["changed", "twice"], Bundles.GetChangedList().Select(bundle => bundle.bundleName));
    });

    [Fact]
    public void A_bundle_stays_open_until_its_last_dependant_closes() => WithBundles([("a", ["b", "c"]), ("b", ["c"]), ("c", ["a"])], () =>
    {
        Assert.Equal("a", ResourceMgr.LoadText("a.tsv"));
        Assert.Equal("b", ResourceMgr.LoadText("B.tsv"));

        ResourceMgr.UnloadText("a.tsv");
        Assert.False(Content.Exists("a.tsv"));
        Assert.True(Content.Exists("c.tsv"));

        ResourceMgr.UnloadText("b.tsv");
        Assert.False(Content.Exists("c.tsv"));
    });

    [Fact]
    public void Background_loads_complete_later_and_in_order_even_if_a_blocking_load_overtakes_them() =>
        WithBundles([("a", ["b"]), ("b", [])], () =>
    {
        List<string?> answers = [];
        foreach (string path in (string[])["a.tsv", "missing.tsv", "A.tsv"])
            ResourceMgr.LoadResourceAsync<TextAsset>(path, (_, asset, _, _) => answers.Add((asset as TextAsset)?.Text));

        Assert.Equal("a", ResourceMgr.LoadText("a.tsv"));
        Assert.Empty(answers);

        Stage.Until(() => answers.Count == 3);
        Assert.Equal(["a", "a"], answers.OfType<string>());
        Assert.Equal(3, Assets.FindAsset("a.tsv")!.references);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_dependency_that_cannot_be_opened_is_reported_once(bool background) => WithBundles([("a", ["b"]), ("b", [])], () =>
    {
        int failures = 0;
        AB.Helper.RegisterLoadResFailAction(() => failures++);
        File.Delete(AB.Helper.GetInternalPath("b"));

        var bundle = Bundles.Load("a", background)!;
        Stage.Until(() => bundle.isDone);

        Assert.Equal(1, failures);
        Assert.Equal("Failed to load dependency: b, b LoadFromFile failed.", bundle.error);
        Assert.Null(ResourceMgr.LoadText("a.tsv"));
        Assert.Single(Stage.TakeErrors());
    });

    static BundleDatas Manifest(params (string Name, uint Hash, string[] Dependencies)[] bundles)
    {
        var manifest = new BundleDatas();
        foreach (var (name, hash, dependencies) in bundles)
        {
            manifest.Datas[name] = new(name, hash, 1, dependencies);
            manifest.Names[$"{name}.tsv.txt"] = new(name);
        }

        return manifest;
    }

    /// <summary>Each shipped bundle contains one table, whose name and content are the bundle's name.</summary>
    static void WithBundles((string Name, string[] Dependencies)[] bundles, Action test)
    {
        using var program = new TempFolder();
        string folder = Directory.CreateDirectory(program["AssetBundles"]).FullName;
        foreach (var (name, _) in bundles)
        {
            using var zip = ZipFile.Open(Path.Combine(folder, name), ZipArchiveMode.Create);
            using var entry = new StreamWriter(zip.CreateEntry($"{name}.tsv").Open());
            entry.Write(name);
        }

        var manifest = Manifest([.. bundles.Select(bundle => (bundle.Name, 1u, bundle.Dependencies))]);
        File.WriteAllBytes(Path.Combine(folder, AB.Helper.ManifestName), manifest.ToFile());

        Stage.Run(() =>
        {
            Assets.Initialize();
            test();
        }, content: program.Path);
    }
}
