using static Platform.Tests.Nodes;

namespace Platform.Tests;

public class TextTests
{
    static Text NewText(string value, float width = 1000, float height = 500) =>
        NewWindow(camera: NewCamera()).Box("", 0, 0, width, height).WithText(value, wrap: true).Get<Text>();

    /// <summary>Returns the characters as displayed from left to right, with a bar between lines.</summary>
    static string Seen(Text text) => string.Join('|', text.Layout.Characters.ToArray()
        .GroupBy(character => character.Line)
        .Select(line => string.Concat(line.Where(one => one.Advance > 0).OrderBy(one => one.Box.X).Select(one => text.Value[one.Index]))));

    [Theory]
    [InlineData("one two three four", 130, "one two|three|four")]
    [InlineData("one\r\n\ntwo", 500, "one||two")]
    [InlineData("WWWWWWW", 100, "WWW|WWW|W")]
    [InlineData("well-known", 110, "well-|known")]
    [InlineData("联盟任务，帮助", 125, "联盟任|务，帮助")]
    [InlineData("金币还有富余，可以招募士兵", 305, "金币还有富余，|可以招募士兵")]
    [InlineData("<color=red>one</color> <size=14>two two</size>", 130, "one two two")]
    public void Lines_break_where_readers_expect_it(string value, float width, string lines) =>
        Stage.Run(() => Assert.Equal(lines, Seen(NewText(value, width))));

    [Theory]
    [InlineData("אב 12 גד 60", "60 דג 12 בא")]
    [InlineData("من 12.5 إلى 60", "60 ىلإ 12.5 نم")]
    [InlineData("Hi אבג there", "Hi גבא there")]
    [InlineData("אב Tom 12!", "!Tom 12 בא")]
    [InlineData("אב Tom (x)", "Tom (x) בא")]
    [InlineData("אב\nTom!", "בא|Tom!")]
    public void Numbers_and_latin_words_keep_their_order_in_right_to_left_text(string value, string seen) =>
        Stage.Run(() => Assert.Equal(seen, Seen(NewText(value))));

    [Theory]
    [InlineData("A", "Inter")]
    [InlineData("联", "Noto Sans CJK SC")]
    [InlineData("م", "Noto Sans Arabic")]
    [InlineData("🎃", "Noto Emoji")]
    public void Each_script_finds_its_font(string letter, string family) => Stage.Run(() =>
    {
        var glyph = ShapedText.Of(letter, Font.Default, tags: false).GlyphsOf(0)[0];

        Assert.Equal(family, glyph.Face.Typeface.FamilyName);
        Assert.NotEqual(0, glyph.Id);
    });

    [Theory]
    [InlineData("<color=#FF000080>a</color><b><i>b</i></b>", "ab")]
    [InlineData("<color=\"red\">never closed", "never closed")]
    [InlineData("1 < 2 <big> </b> <size=x>", "1 < 2 <big> </b> <size=x>")]
    public void Known_tags_are_removed_and_everything_else_is_shown(string value, string seen) =>
        Stage.Run(() => Assert.Equal(seen, Seen(NewText(value))));

    [Fact]
    public void An_empty_box_keeps_room_for_a_picture() => Stage.Run(() =>
    {
        var characters = NewText("a<quad size=40 width=1.5/>b").Layout.Characters;

        Assert.Equal((1, 60, 26), (characters[1].Index, characters[1].Box.Width, characters[2].Index));
        Assert.Equal(characters[1].Box.Max.X, characters[2].Box.X);
    });

    [Fact]
    public void Best_fit_shrinks_text_to_its_space_but_not_below_its_limit() => Stage.Run(() =>
    {
        var text = NewText("Level up the hero", width: 200, height: 40);
        text.Wrap = false;
        text.BestFit = true;
        Assert.InRange(text.Layout.Size.X, 190, 200);

        text.RectTransform.Size = new(20, 40);
        Assert.InRange(text.Layout.Size.X / text.PreferredWidth, .59f, .63f);
    });

    [Theory]
    [InlineData("英雄加入了你。", 5, "英雄加入|了你。")]
    [InlineData("英雄加入你。", 5, "英雄加|入你。")]
    [InlineData("英雄加入了你。\n好", 5, "英雄加入|了你。|好")]
    [InlineData("战力提高100点", 6, "战力提高|100点")]
    public void No_Chinese_character_is_left_alone_on_the_last_line(string words, int width, string lines) => Stage.Run(() =>
    {
        var text = NewText(words, width * 28.1f, 200);

        var shown = text.Layout.Characters.ToArray().GroupBy(letter => letter.Line, letter => words[letter.Index]);
        Assert.Equal(lines, string.Join('|', shown.Select(line => string.Concat(line).Trim())));
    });

    [Theory]
    [InlineData(true, 130, 70, "<b>one</b> two three ")]
    [InlineData(false, 112, 0, "<b>one</b> two")]
    [InlineData(true, 0, 0, "<b>one</b> two three four")]
    public void The_visible_count_is_the_length_that_fits(bool wrap, float width, float height, string fits) => Stage.Run(() =>
    {
        var text = NewText("<b>one</b> two three four");
        text.Wrap = wrap;

        Assert.Equal(fits, text.Value[..text.Measure(text.Value, new(width, height)).VisibleCount]);
    });

    [Fact]
    public void Layout_reads_the_text_through_its_property() => Stage.Run(() =>
    {
        var keyed = NewWindow().Node("", at: TextAlign.Center).Add<KeyedText>();
        Stage.Step();

        Assert.Equal(NewText("Translated").PreferredWidth, keyed.RectTransform.Size.X);
    });

    [Fact]
    public void Letters_are_drawn_sharply_and_in_the_colour_of_their_tag() => Stage.Run(() =>
    {
        var text = NewText("<color=#00FF00>I</color>", 201.4f, 200.7f);
        text.FontSize = 100;
        text.SceneObject.Add<Shadow>().Color = new(1, 0, 0);
        text.SceneObject.Get<Shadow>().Distance = new(30, 0);

        var shot = Snapshot.OfScreen();
        string[] column = [.. Enumerable.Range(0, 200).Select(y => shot[100, y])];
        Assert.InRange(column.Count(color => color is not ("00FF00" or "000000")), 0, 1);
        Assert.InRange((column.IndexOf("00FF00") + column.LastIndexOf("00FF00")) / 2f, 98.5f, 101.5f);
        Assert.Equal("FF0000", shot[130, 100]);
    }, window: true);

    [Fact]
    public void Texts_stay_readable_when_the_glyph_pages_are_rebuilt() => Stage.Run(() =>
    {
        NewText("I", 200, 200).FontSize = 100;
        Assert.Equal("FFFFFF", Snapshot.OfScreen()[100, 100]);
        var page = GlyphAtlas.Solid.Page;

        var glyph = ShapedText.Of("W", Font.Default, tags: false).GlyphsOf(0)[0];
        for (float size = 280; size < 320; size += .25f)
            GlyphAtlas.Place(glyph, size, italic: false, default);
        Stage.Step();

        Assert.True(page == null);
        Assert.Equal("FFFFFF", Snapshot.OfScreen()[100, 100]);
    }, window: true);

    [Fact]
    public void A_dot_between_two_pixels_isnt_affected_by_neighbouring_glyphs_on_the_page() => Stage.Run(() =>
    {
        GlyphAtlas.Clear();
        var text = NewText(".", 250, 200);
        text.FontSize = 20;
        text.Transform.LocalScale = new(1.004f);

        // Draw the dot onto the glyph page first, then the caret beside it.
        Snapshot.OfScreen();
        Assert.NotNull(GlyphAtlas.Solid.Page);

        var shot = Snapshot.OfScreen();
        var isDrawn = Enumerable.Range(0, 250).Select(x => Enumerable.Range(0, 200).Any(y => shot[x, y] != "000000") ? 'x' : ' ');
        Assert.DoesNotContain(' ', string.Concat(isDrawn).Trim());
    }, window: true);

    [Fact]
    public void An_unknown_font_is_logged_and_replaced() => Stage.Run(() =>
    {
        Assert.Same(Font.Default, Font.Named("Inter Boldest"));
        Assert.Contains("Inter Boldest", Assert.Single(Stage.TakeErrors()));
    });

    sealed class KeyedText : Text
    {
        public override string Value => "Translated";
    }
}
