using System.Text;
using DrawingBuilder;

namespace Platform.Tests;

/// <summary>A small content folder and theme, so that these tests don't depend on the game's looks.</summary>
static class TestContent
{
    /// <summary>A box of 40 x 40 with a red upper and a blue lower half, and 10 units of green below it.</summary>
    public const string Flag = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 50" data-box="0 0 40 40">
        <path d="M0 0h40v20H0z" fill="#F00"/><path d="M0 20h40v20H0z" fill="#00F"/><path d="M0 40h40v10H0z" fill="#0F0"/></svg>
        """;

    static readonly (string, string)[] Basics =
    [
        ("theme.xml", """
            <theme>
              <paths pictures="Art"/>
              <texts file="en.tsv" prefix="LC_"/>
              <numbers gap="12" slow="2"/>
              <colors red="#FF0000 #800000 cream" cream="#FFFFEE #CCCCAA" ink="#222222 #000000 cream"/>
              <styles>
                <image style="card" color="cream" radius="14" edge="4" pad="gap"/>
                <image style="alarm" like="card" color="red"/>
              </styles>
              <clips><clip name="grow"><scale keys="0: 0 | 1: 1" ease="linear"/></clip></clips>
            </theme>
            """),
        ("en.tsv", "key\ttext\nMail_title\tMail\n"),
        ("Art/flag.svg", Flag),
        ("Parts/badge.xml", """
            <part text="" color="red" page="">
              <image style="card" color="{color}" size="80 40">
                <Holder Node="{page}"/>
                <node name="Inner"><slot/></node>
                <text name="Text" if="text" text="{text}"/>
                <image name="Star" if="!text" sprite="flag"/>
              </image>
            </part>
            """),
    ];

    static readonly Dictionary<string, byte[]> translated = [];

    /// <summary>Runs the test with the XML as the file a.xml.</summary>
    public static void Run(string xml, Action test, params (string Path, string Text)[] more) => Run([("a.xml", xml), .. more], test);

    public static void Run((string Path, string Text)[] files, Action test, bool window = false)
    {
        using var folder = new TempFolder();
        foreach (var (path, text) in Basics.Concat(files))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(folder[path])!);
            File.WriteAllBytes(folder[path], text.StartsWith("<svg") ? Translate(text) : Encoding.UTF8.GetBytes(text));
        }

        Stage.Run(test, window, folder.Path);
    }

    static byte[] Translate(string svg)
    {
        lock (translated) return translated.TryGetValue(svg, out byte[]? known)
            ? known
            : translated[svg] = SvgTranslator.Translate(Encoding.UTF8.GetBytes(svg));
    }

    public static SceneObject Open(string name = "a") => Templates.Load(name).Clone();
}

sealed class Holder : Component
{
    public SceneObject? Node = null;
    public Text? Label = null;
    public Image[] Images = [];
    public List<Picture> Frames = [];
    public List<Row> Rows = [];
    public Curve? Curve = null;
    public TextAlign Side = default;
    public long Large = 0;

    public List<string> Calls { get; } = [];

    public void Hear(string text) => Calls.Add(text);
    public void Switched(bool on) => Calls.Add($"{on}");

    public sealed class Row
    {
        public SceneObject? Item = null;
        public float Gap = 0;
    }
}
