/*
 * Checks how XML templates become scene nodes, component fields and error messages. A test hands
 * Run the template text, which is reported as a.xml, plus further files as name and content pairs,
 * and a body that runs against them. The body opens the template with Open, steps the stage where
 * layout has to settle, and then inspects nodes, pixels or the errors collected by Stage. Two
 * small classes at the end are reached from templates by tag or by element name.
 */
using static Platform.Tests.TestContent;

namespace Platform.Tests;

public class TemplateTests
{
    /// <summary>
    /// The faulty element sits on the second line of the template, hence the prefix a.xml(2). The
    /// node "Good" after it does two jobs: it is the near match for "Godo", and it must still load
    /// although the line before it failed.
    /// </summary>
    [Theory]
    [InlineData("""<image siz="3"/>""", """<image> has no attribute "siz"; did you mean "size"?""")]
    [InlineData("""<badge txt="3"/>""", """<badge> has no attribute "txt"; did you mean "text"?""")]
    [InlineData("""<bagde/>""", """no element or part <bagde>; did you mean "badge"?""")]
    [InlineData("""<badge color="rde"/>""", """no colour "rde"; did you mean "red"?""")]
    [InlineData("""<badge><set node="Inne"/></badge>""", """set: badge has no node "Inne"; did you mean "Inner"?""")]
    [InlineData("""<badge page="/Godo"/>""", """no node "/Godo"; did you mean "/Good"?""")]
    [InlineData("""<image style="crad"/>""", """no style "crad" for <image>; did you mean "card"?""")]
    [InlineData("""<image sprite="flga"/>""", """no picture "flga"; did you mean "flag"?""")]
    [InlineData("""<image radius="3"/>""", "\"radius\" defines appearance, which belongs into a style in theme.xml")]
    [InlineData("""<node size="gapp"/>""", """no number "gapp"; did you mean "gap"?""")]
    [InlineData("""<node pad="1 2 3"/>""", "\"1 2 3\" should be 1 or 2 or 4 numbers")]
    [InlineData("""<node active="maybe"/>""", "\"maybe\" should be yes or no")]
    [InlineData("""<node size="3" name="A"/>""", "\"name\" must be the first attribute of <node>")]
    [InlineData("""<node clips="gorw"/>""", """no clip "gorw"; did you mean "grow"?""")]
    [InlineData("""<text key="Mail_titel"/>""", """no text key "Mail_titel"; did you mean "Mail_title"?""")]
    [InlineData("""<text text="Hello"/>""", """text="Hello" contains letters; use key= and the text table for words""")]
    [InlineData("""<text>Hello</text>""", """stray text "Hello" in <text>""")]
    [InlineData("""<include file="a"/>""", "a.xml includes itself")]
    [InlineData("""<Holdr/>""", """no class <Holdr>; did you mean "Holder"?""")]
    [InlineData("""<Holder Lable="Good"/>""", """<Holder> has no public field "Lable"; did you mean "Label"?""")]
    [InlineData("""<Holder Label="Good"/>""", """the node "Good" has no Text""")]
    [InlineData("""<Holder Large="much"/>""", "\"much\" isn't a valid Int64")]
    [InlineData("""<Animation><clip name="x"><move keys="1: 0 | 0: 1"/></clip></Animation>""", "the times of the keys must be ascending")]
    [InlineData("""<Animator><state name="A" clip="grow" on="Godo"/></Animator>""", """no node "Godo"; did you mean "Good"?""")]
    public void A_template_error_is_reported_in_one_exact_line_and_the_rest_loads(string xml, string message) =>
        Run($"<window>\n{xml}\n<node name=\"Good\"/></window>", () =>
        {
            Open().Child("Good");
            // A second opening must not report the error again, as the list below has exactly one
            // entry.
            Open();

            Assert.Equal([$"a.xml(2): {message}"], Stage.TakeErrors());
        });

    [Fact]
    public void A_malformed_file_opens_as_a_placeholder() => Run("<window>\n<node>\n</window>", () =>
    {
        Assert.Same(Picture.Missing, Open().FindBelow<Image>()!.Picture);
        Assert.StartsWith("a.xml(3): ", Assert.Single(Stage.TakeErrors()));
    });

    /// <summary>
    /// BtnClose lies below an unnamed node, yet the suggested path is "Root/BtnClose": unnamed
    /// nodes are left out of paths.
    /// </summary>
    [Fact]
    public void A_missing_node_is_reported_with_a_suggestion() =>
        Run("""<window><node name="Root"><node><node name="BtnClose"/></node></node></window>""", () =>
            Assert.EndsWith(
                "did you mean \"Root/BtnClose\"?", Assert.Throws<KeyNotFoundException>(() => Open().Child("Root/BtnClsoe")).Message));

    /// <summary>
    /// Children written inside a badge land in its Inner node, as "A/Inner/Put" shows, while set
    /// changes a node that the part already has. The page of A points to B/Star, which comes later
    /// in the template, so a reference may look ahead.
    /// </summary>
    [Fact]
    public void Parts_accept_parameters_children_and_overrides() => Run("""
        <window>
          <badge name="A" text="7" page="/B/Star" size="90">
            <node name="Put"/><set node="Text" active="no"><node name="Added"/></set>
          </badge>
          <include name="B" file="b"/>
        </window>
        """, () =>
    {
        var window = Open();
        Stage.Step();

        Assert.Equal(
            ["A", "A/Inner", "A/Inner/Put", "A/Text", "A/Text/Added", "B", "B/Inner", "B/Star"],
            window.NamedBelow().Select(entry => entry.Path));
        Assert.Equal("7", window.Get<Text>("A/Text").Value);
        Assert.False(window.Child("A/Text").Active);
        Assert.Equal(new Vector2(90), window.Child("A").RectTransform.Size);
        Assert.Same(window.Child("B/Star"), window.Get<Holder>("A").Node);
        // The leading slash in b.xml starts at the root of that included file, here B, and not at
        // the window.
        Assert.Same(window.Child("B/Inner"), window.Get<Holder>("B").Node);
    }, ("b.xml", """<badge page="/Inner"/>"""));

    [Fact]
    public void Fields_are_filled_and_each_copy_refers_to_its_own_nodes() => Run("""
        <window>
          <Holder Label="Box/Title" Images="Box/*" Frames="f[1-2], flag" Curve="0: 0 | 1: 2 | 2: 4" Side="top-right" Large="5000000000">
            <Rows Item="Box" Gap="gap"/>
            <Rows Gap="-gap"/>
          </Holder>
          <node name="Box"><image/><text name="Title" key="LC_Mail_title"/><image active="no"/></node>
        </window>
        """, () =>
    {
        Open();
        var window = Open();
        var holder = window.Get<Holder>();

        Assert.Same(window.Get<Text>("Box/Title"), holder.Label);
        Assert.Equal("Mail", holder.Label!.Value);
        Assert.Equal(window.AllBelow<Image>(inactive: true), holder.Images);
        Assert.Equal(["f1", "f2", "flag"], holder.Frames.Select(frame => frame.Name));
        // The named number gap is 12 and may be negated; a row without Item gets null.
        Assert.Equal([(window.Child("Box"), 12f), (null, -12f)], holder.Rows.Select(row => (row.Item, row.Gap)));
        // Halfway between the keys 0: 0 and 1: 2 the curve gives 1. Five billion exceeds the range
        // of a 32-bit integer, so Large has to be parsed as 64 bits.
        Assert.Equal((1, TextAlign.TopRight, 5_000_000_000), (holder.Curve!.At(.5f), holder.Side, holder.Large));
    }, ("Art/f1.svg", Flag), ("Art/f2.svg", Flag));

    /// <summary>
    /// The parent measures 200 by 100 and y counts upwards. Without attributes the card leaves 12
    /// on each side: 200 - 24 = 176 and 100 - 24 = 76. "top 10" centres the 40 wide flag at x = 80
    /// and puts it at y = 100 - 10 - 40 = 50. "*-100" means the parent's width less 100, and fill
    /// takes left, top, right and bottom, so 200 - 1 - 3 = 196.
    /// </summary>
    [Theory]
    [InlineData("", 12, 12, 176, 76)]
    [InlineData("""at="top 10" """, 80, 50, 40, 40)]
    [InlineData("""at="left 10" """, 10, 30, 40, 40)]
    [InlineData("""at="bottom-right 10 5" size="20 30" """, 170, 5, 20, 30)]
    [InlineData("""at="center 10 -gap" size="*-100 20" """, 60, 28, 100, 20)]
    [InlineData("""at="fill 1 2 3 4" """, 1, 4, 196, 94)]
    public void Position_keywords_place_a_node(string attributes, float x, float y, float width, float height) =>
        Run($"""
            <window>
              <image style="card" at="bottom-left" size="200 100"><image name="A" sprite="flag" {attributes}/></image>
            </window>
            """, () =>
        {
            var rect = Open().Child("A").RectTransform;
            Stage.Step();

            Assert.Equal(new Rect(x, y, width, height),
                Rect.Between(rect.ToWorld(new(rect.Rect.Min, 0)).XY, rect.ToWorld(new(rect.Rect.Max, 0)).XY));
        });

    /// <summary>
    /// The small card at the top does not lie behind Beside, which therefore follows Outer, while
    /// the card behind Over fills their common node. Told names its background with on= and so
    /// stays light throughout.
    /// </summary>
    [Fact]
    public void A_text_takes_its_colour_from_the_panel_below_it() => Run("""
        <window>
          <image name="Outer" style="alarm">
            <text name="Around"/>
            <image style="card" at="top" size="9"/><text name="Beside"/>
            <node><image style="card"/><text name="Over"/><text name="Told" on="red"/></node>
          </image>
        </window>
        """, () =>
    {
        var paper = Open().Child("Outer");
        Color light = Theme.Color("cream"), dark = Theme.Color("ink");
        Assert.Equal([light, light, dark, light], Colors());

        Theme.Recolor(paper.Get<Image>(), "cream");

        Assert.Equal([dark, dark, dark, light], Colors());
        // The shadow belongs to light text and goes off once the text turns dark.
        Assert.False(paper.Get<Shadow>("Around").Enabled);

        Color[] Colors() => [.. paper.AllBelow<Text>().Select(text => text.Color)];
    });

    /// <summary>
    /// The panel spans x 100 to 700 and y 100 to 400. The samples are its middle, a point 2 inside
    /// the right side, one 2 below the bottom in the darker edge, one 6 below where the edge has
    /// ended, and one in the corner, which is black because it is rounded. The bare image comes
    /// last, and so on top, but must not paint over them.
    /// </summary>
    [Fact]
    public void A_panel_has_its_face_inside_the_rectangle_and_its_edge_below() =>
        Run([("a.xml", """<window><image color="black"/><image style="alarm" at="bottom-left 100" size="600 300"/><image/></window>""")],
            () =>
        {
            Open();
            Stage.Step();
            var screen = Snapshot.OfScreen();

            Assert.Equal(
                ["FF0000", "FF0000", "800000", "000000", "000000"],
                [screen[400, 250], screen[698, 250], screen[400, 98], screen[400, 94], screen[101, 398]]);
        }, window: true);

    /// <summary>
    /// The card lies over Under at the tested point but has no touch attribute, so the hit passes
    /// through it.
    /// </summary>
    [Fact]
    public void Only_nodes_marked_for_touch_can_be_hit() =>
        Run("""<window><node name="Under" touch="press"/><image style="card"/><text text="1"/></window>""", () =>
        {
            var window = Open();
            Stage.Step();
            List<SceneObject> hits = [];
            UIInput.FindHits(new(500, 500), hits);

            Assert.Equal([window.Child("Under")], hits);
            Assert.NotNull(window.Find<PressClaimant>("Under"));
        });

    /// <summary>
    /// "/: Holder.Switched" names the window's root, a component on it and the method to call.
    /// Setting Changed to null drops handlers set by code, but not this one.
    /// </summary>
    [Fact]
    public void Handlers_wired_in_a_template_survive_clearing_and_hiding() => Run("""
        <window><Holder/><toggle name="Box" active="no" changed="/: Holder.Switched"/></window>
        """, () =>
    {
        var window = Open();
        window.Get<Toggle>("Box").Changed = null;
        window.Get<Toggle>("Box").On = true;

        Assert.Equal(["True"], window.Get<Holder>().Calls);
    });

    /// <summary>
    /// "1 2, 3" is split at spaces and commas, giving 1 + 2 + 3 = 6. If OnLoaded ran before the
    /// fields were filled, Steps would be empty and Sum 0.
    /// </summary>
    [Fact]
    public void A_data_asset_is_filled_before_it_is_notified() => Run("""<Tuning Steps="1 2, 3"/>""", () =>
        Assert.Equal(6, Content.Load<Tuning>("a.asset")!.Sum));

    /// <summary>
    /// The three vertices reach 1 along x, 0 along y and 2 along z, which gives the expected
    /// bounds.
    /// </summary>
    [Fact]
    public void Materials_and_meshes_are_loaded_from_files() => Run("""<node><MeshRenderer Mesh="leaf" Material="paint"/></node>""", () =>
    {
        var renderer = Open().Get<MeshRenderer>();

        Assert.Equal(new Vector3(1, 0, 2), renderer.Mesh!.Bounds.Size);
        Assert.Equal((Theme.Color("red"), .5f), (renderer.Material!.Color, renderer.Material.Values.GetFloat("_Fade")));
    },
    ("leaf.xml", """<mesh vertices="0 0 0 | 0 0 2 | 1 0 0" triangles="0 1 2"/>"""),
    ("paint.xml", """<material shader="Unlit/Color" color="red" _Fade=".5"/>"""));

    /// <summary>
    /// The unknown class NotBuiltYet must not stop the sample. Three lines make three rows; the
    /// "no" in the second column deactivates "Three", and AllBelow skips inactive nodes unless told
    /// otherwise.
    /// </summary>
    [Fact]
    public void Sample_data_fills_a_window_without_the_games_classes() => Run("""
        <window><node name="List" layout="rows"><NotBuiltYet/><badge name="Row" text="0"/></node></window>
        """, () =>
    {
        var shown = Sample.Show("a");

        Assert.Equal(["One", "Two"], shown.AllBelow<Text>().Select(text => text.Value));
    }, ("a.sample.xml", "<sample><rows node=\"List\" cells=\"Text | .@active\">One\nTwo\nThree | no</rows></sample>"));

    [Tag("press")]
    sealed class PressClaimant : Component;

    sealed class Tuning : DataAsset
    {
        public int[] Steps = [];

        public int Sum { get; private set; }

        protected override void OnLoaded() => Sum = Steps.Sum();
    }
}
