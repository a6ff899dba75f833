/*
 * Checks how content is found, loaded, drawn, cached, overridden by packs and built into scenes.
 * TestContent.Run supplies the files a test names as pairs of path and text, and the test then
 * loads through Content, ContentPack, PackCache or Scenes. Background work finishes only as frames
 * run, so tests call Stage.Step or Stage.Until before they look at results. Drawings are judged by
 * reading pixels back from the atlas page or by counting calls to Paint, and packs are zipped in
 * memory and served from a loopback socket.
 */
using System.IO.Compression;
using System.Net;
using System.Net.Sockets;

namespace Platform.Tests;

public class ContentTests
{
    [Theory]
    [InlineData("Config/Item.tsv", "CONFIG/item.TSV")]
    [InlineData("Config/Item.tsv", "Config/Item.tsv.txt")]
    [InlineData("Config/Item.tsv", "Config/Item")]
    [InlineData("Config/Item.tsv", "Other/Linked.tsv")]
    [InlineData("Ui/Mail.xml", "ui/mail.template")]
    public void A_file_is_found_regardless_of_case_extension_and_links(string stored, string asked) =>
        TestContent.Run([(stored, "\uFEFFwörd"), ("links.tsv", $"Other/Linked.tsv\t{stored}")], () =>
        {
            // The stored text begins with a byte order mark, which must not reach the caller.
            Assert.Equal("wörd", Content.Load<TextAsset>(asked)!.Text);
            // Both spellings give the same object, so the cache goes by the file found and not by
            // the name asked for.
            Assert.Same(Content.Load<TextAsset>(stored), Content.Load<TextAsset>(asked));
            // A path that leads out of the content folder finds nothing.
            Assert.Null(Content.Load<TextAsset>("../" + asked));
        });

    [Fact]
    public void A_background_load_completes_in_a_later_frame_even_if_the_asset_is_cached() => TestContent.Run([], () =>
    {
        var picture = Content.Load<Picture>("Art/flag.png");
        var again = Content.LoadAsync<Picture>("Art/flag.png");
        var missing = Content.LoadAsync<Picture>("Art/none.png");
        // Even a cached or missing asset waits for the next frame, so a caller can attach its
        // handlers first.
        Assert.False(again.IsDone || missing.IsDone);

        Stage.Step();

        Assert.Same(picture, again.Result);
        // A missing asset is no error: the load completes with an empty result.
        Assert.True(missing is { IsDone: true, Error: null } && missing.Result == null);
    });

    [Fact]
    public void A_picture_loaded_as_a_template_becomes_a_sprite() => TestContent.Run([], () =>
        Assert.Same(Content.Load<Picture>("Art/flag"), Content.Load<SceneObject>("Art/flag.template")!.Get<SpriteRenderer>().Picture));

    [Theory]
    [InlineData("bad.svg", "no picture")]
    [InlineData("bad.png", "no picture")]
    public void A_broken_picture_logs_one_line_and_shows_a_placeholder(string file, string text) => TestContent.Run([(file, text)], () =>
    {
        // Two sizes are requested because each needs its own pixels; the error must still be
        // logged only once.
        Content.Load<Picture>(file)!.Whole(new(0, 0, 50, 50), 1);
        var piece = Content.Load<Picture>(file)!.Whole(new(0, 0, 99, 99), 1);

        Assert.StartsWith(file, Assert.Single(Stage.TakeErrors()));
        Assert.Equal("FF00FF", ColorAt(piece, .5f, .1f));
    });

    [Theory]
    [InlineData(1, 40)]
    [InlineData(4, 160)]
    [InlineData(16, 640)] // too large for a shared page
    public void A_drawing_is_rasterised_upright_at_the_size_shown(float scale, int pixels) => TestContent.Run([], () =>
    {
        var piece = Content.Load<Picture>("Art/flag")!.Whole(new(100, 100, 40, 40), scale);

        // The piece reaches from y 90 to 140 although 100 to 140 was asked for: what is painted
        // outside the view is kept and enlarges the box.
        Assert.Equal(new Rect(100, 90, 40, 50), piece.Box);
        // Uv is a fraction of the page, so multiplying by the page's width gives pixels: 40 units
        // at scale 4 are 160.
        Assert.Equal(pixels, piece.Uv.Width * piece.Page.Width, .01f);
        Assert.Equal(["FF0000", "0000FF", "00FF00"], new[] { .8f, .4f, .1f }.Select(y => ColorAt(piece, .5f, y)));
    });

    [Fact]
    public void Pixels_prepared_in_advance_are_only_used_for_their_own_size() => TestContent.Run([], () =>
    {
        var drawing = new CountingDrawing();
        // The drawing is 10 wide, so scale 2 paints 20 pixels.
        drawing.RasteriseAhead(new(2)).Wait();
        Assert.Equal([20], drawing.Widths);

        // Scale 1 must paint its own 10 pixels and leave the prepared ones for the next call,
        // which then paints nothing.
        drawing.At(new(1));
        drawing.At(new(2));
        drawing.RasteriseAhead(new(2)).Wait();

        Assert.Equal([20, 10], drawing.Widths);
    });

    [Fact]
    public void Pixels_for_a_close_look_are_made_in_the_background_after_a_resize_too() => TestContent.Run([], () =>
    {
        var drawing = new CountingDrawing();
        WaitForDetail();
        // Throws away the finished pixels, so the second wait has to paint again, and again not on
        // this thread.
        Atlas.Clear();
        WaitForDetail();

        Assert.Equal([20, 20], drawing.Widths);
        Assert.DoesNotContain(Environment.CurrentManagedThreadId, drawing.Threads);

        void WaitForDetail() => Stage.Until(() => drawing.AtIfReady(new(2)) != null);
    });

    [Fact]
    public void Resizing_the_screen_frees_old_pictures_and_redraws_them() => TestContent.Run([], () =>
    {
        var flag = Content.Load<Picture>("Art/flag")!;
        var old = flag.Whole(new(0, 0, 40, 40), 1).Page;
        Stage.Step();
        Assert.True(old != null);

        Screen.Resize(Screen.Width / 2, Screen.Height / 2);
        Stage.Step();

        // The variable still holds the same reference. A freed page compares equal to null, so
        // this asks whether it was freed.
        Assert.True(old == null);
        Assert.Equal("FF0000", ColorAt(flag.Whole(new(0, 0, 40, 40), 1), .5f, .8f));
    });

    [Fact]
    public void Pixels_are_cached_for_the_next_run_and_a_damaged_cache_file_is_redrawn() => TestContent.Run([], () =>
    {
        byte[] file = Content.Read("Art/flag.svg")!, drawn = Rasterise();
        // The cache names its file after the size in pixels.
        string kept = Assert.Single(Directory.GetFiles(Folders.Data, "8x10", SearchOption.AllDirectories));

        // A valid cache file with blank pixels: getting them back proves that the cache is read
        // and the drawing isn't painted again.
        using (var packed = new ZLibStream(File.Create(kept), CompressionLevel.Fastest)) packed.Write(new byte[drawn.Length]);
        Assert.Equal(new byte[drawn.Length], Rasterise());

        File.WriteAllText(kept, "damaged");
        Assert.Equal(drawn, Rasterise());

        byte[] Rasterise()
        {
            var pixels = RecordedDrawing.Read(Content.Find("Art/flag.svg")!, file).Rasterise(8, 10);
            // Waits until the cache file is written, so the test can find and replace it.
            RasterCache.Flush();
            return pixels.Rgba;
        }
    });

    [Fact]
    public void Sliced_borders_keep_their_width_and_the_middle_repeats_whole() =>
        TestContent.Run([("band.svg", """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 70 10" data-slice="x 20 30 20"/>""")], () =>
        {
            List<PicturePiece> pieces = [];
            // The borders are 20 and 30, which leaves 20 of the 70 for the middle. At width 116
            // the middle has 66 to fill: 66 / 20 = 3.3 is rounded to 3 tiles of 22.
            Content.Load<Picture>("band")!.AddPieces(new(0, 0, 116, 10), 1, pieces);

            Assert.Equal([20, 22, 22, 22, 30], pieces.Select(piece => MathF.Round(piece.Box.Width)));

            // Odd widths and fractional positions provoke rounding. Neighbours must share exactly
            // the same edge, as the smallest difference could show as a seam.
            for (float width = 100; width < 2000; width += 10.3f)
            {
                pieces.Clear();
                Content.Load<Picture>("band")!.AddPieces(new(-width / 3, 0, width, 10), 1, pieces);
                Assert.All(pieces.Skip(1).Zip(pieces), pair => Assert.Equal(pair.Second.Box.Max.X, pair.First.Box.X));
            }
        });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_pack_overrides_other_content_while_it_is_open(bool keep) => TestContent.Run([("note.txt", "old")], () =>
    {
        string file = Path.Combine(Folders.Data, "pack.ab");
        File.WriteAllBytes(file, Zip("Note.txt", "new"));
        var pack = ContentPack.Open(file)!;
        var note = (TextAsset)pack.Load("note.txt", typeof(TextAsset))!;
        // The open pack wins over the loose file of the same name, and the case of its entry
        // doesn't matter.
        Assert.Equal(("new", "new"), (note.Text, Content.Load<TextAsset>("note.txt")!.Text));
        Assert.Null(pack.Load("en.tsv", typeof(TextAsset)));

        pack.Close(keep);

        // Closing without keep frees the assets loaded from the pack, and a freed asset compares
        // equal to null.
        Assert.Equal(keep, note != null);
        // The text cached from the pack must not outlive it under this name.
        Assert.Equal("old", Content.Load<TextAsset>("note.txt")!.Text);
    });

    [Fact]
    public void A_fetched_pack_opens_by_its_bare_name_but_only_in_that_version() => TestContent.Run([], () =>
    {
        byte[] zip = Zip("note.txt", "fetched");
        Fetch(zip, PackCache.HashOf(zip)).Result!.Close();

        // The server is gone by now, so this can only come from the cache. The name matches the
        // address without its folders, query and case.
        var cached = PackCache.Fetch("Extra.ab", PackCache.HashOf(zip));
        Stage.Until(() => cached.IsDone);
        Assert.Equal("fetched", Content.Load<TextAsset>("note.txt")!.Text);
        Assert.False(PackCache.IsCached("extra.ab", 8));
    });

    [Fact]
    public void A_broken_download_fails_and_is_not_kept() => TestContent.Run([], () =>
    {
        // The announced hash is not that of the body, so the download is refused although the zip
        // itself is intact.
        Assert.NotNull(Fetch(Zip("note.txt", "not what was announced"), hash: 7).Error);
        Assert.False(PackCache.IsCached("extra.ab", 7));
        Assert.Single(Stage.TakeErrors());
    });

    [Fact]
    public void Scenes_are_added_or_replace_everything_not_marked_to_keep() => TestContent.Run(
        [("Scenes/A.xml",
            """<scene><node name="One"><Holder Node="/Two/Deep"/></node><node name="Two"><node name="Deep" tag="Goal"/></node></scene>"""),
         ("Scenes/B.xml", """<scene><node name="Three"/></scene>""")], () =>
        {
            var loading = Scenes.Load("A");
            Assert.Empty(Scenes.Roots("A"));
            Stage.Until(() => loading.IsDone);
            // Loading a scene that is already there leaves two roots, not four.
            Scenes.LoadNow("A");
            Assert.Equal(["One", "Two"], Scenes.Roots("A").Select(root => root.Path));
            // One refers to a node that comes later in the file, so references can only be
            // resolved once the whole scene is built.
            Assert.Same(Scenes.FindTagged("Goal"), Scenes.Find("One")!.Get<Holder>().Node);

            // The mark on the root also saves its child, which is looked up below.
            Scenes.Find("Two")!.KeepOnLoad();
            Scenes.LoadNow("B", add: false);

            Assert.Null(Scenes.Find("One"));
            Assert.True(Scenes.Find("Two/Deep") != null && Scenes.Find("Three") != null);
        });

    /// <summary>
    /// Takes x and y as fractions of the piece, maps them through its Uv to a pixel of the page and
    /// returns that pixel's colour as hex digits.
    /// </summary>
    static string ColorAt(PicturePiece piece, float x, float y) =>
        new Snapshot(piece.Page)[(piece.Uv.Min + piece.Uv.Size * new Vector2(x, y)) * new Vector2(piece.Page.Width, piece.Page.Height)];

    static byte[] Zip(string path, string text)
    {
        // The archive writes its directory only when disposed, so the bytes are taken after the
        // using block. ToArray still works on the stream closed by then.
        var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
        using (var entry = new StreamWriter(zip.CreateEntry(path).Open()))
            entry.Write(text);
        return bytes.ToArray();
    }

    /// <summary>
    /// Serves one answer to PackCache.Fetch and returns the finished load, with either Result or
    /// Error set. The caller closes the pack.
    /// </summary>
    static Loading<ContentPack> Fetch(byte[] body, UInt128 hash)
    {
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        var loading = PackCache.Fetch($"http://{server.LocalEndpoint}/packs/extra.ab?v=2", hash);
        // Frames run while waiting for the connection, so a fetch that needs them to start is not
        // blocked by the accept below.
        Stage.Until(server.Pending);

        using var client = server.AcceptSocket();
        client.Receive(new byte[4096]);
        client.Send([.. System.Text.Encoding.ASCII.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {body.Length}\r\n\r\n"), .. body]);
        Stage.Until(() => loading.IsDone);
        return loading;
    }

    /// <summary>
    /// Records the pixel width and thread of each Paint call, so tests can tell a new painting from
    /// reused pixels.
    /// </summary>
    sealed class CountingDrawing : Drawing
    {
        public CountingDrawing() => View = Box = new(0, 0, 10, 10);

        public List<int> Widths { get; } = [];
        public List<int> Threads { get; } = [];

        protected override void Paint(SkiaSharp.SKCanvas canvas)
        {
            Widths.Add(canvas.DeviceClipBounds.Width);
            Threads.Add(Environment.CurrentManagedThreadId);
        }
    }
}
