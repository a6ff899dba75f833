/*
 * Checks how the layout rules place and size nested nodes. A test builds a small tree with the
 * Nodes helpers inside Stage.Run and compares the results, mostly as Frame strings: left, top,
 * width and height from the parent's top-left corner. Layout is brought up to date by Stage.Step,
 * directly or through Frames, or at once by LayoutNow. The tests of anchors and of cloning read
 * the frame without either, so there the placement has to be right immediately.
 */
using static Platform.Tests.Nodes;

namespace Platform.Tests;

public class LayoutTests
{
    static readonly Extent Fill = Extent.Fill(), Fit = Extent.Fit;

    /// <summary>
    /// Returns the node and not the LayoutGroup, so that Node can be chained to add a child to the
    /// new group.
    /// </summary>
    static SceneObject Group(SceneObject node, LayoutKind kind, float gap = 0, float pad = 0, TextAlign? align = null) =>
        node.With<LayoutGroup>(group => (group.Kind, group.Gap, group.Pad, group.Align) = (kind, new(gap), new(pad), align));

    /// <summary>
    /// Steps first, so that changes since the last frame are laid out. Hidden children are left
    /// out: the expected array needs one entry per active child, in child order.
    /// </summary>
    static string[] Frames(SceneObject node)
    {
        Stage.Step();
        return [.. node.Children.Where(child => child.Active).Select(child => child.Frame)];
    }

    /// <summary>
    /// A child with its own alignment is placed against the panel, not by the flow, so the padding
    /// of 40 shows up in no result. For BottomRight, 1000 - 100 - 30 = 870 and 500 - 50 - 12 = 438.
    /// From the centre a positive offset leads right and up: 225 - 12 = 213.
    /// </summary>
    [Theory]
    [InlineData(TextAlign.TopLeft, "30 12 100 50")]
    [InlineData(TextAlign.BottomRight, "870 438 100 50")]
    [InlineData(TextAlign.Top, "480 12 100 50")]
    [InlineData(TextAlign.Center, "480 213 100 50")]
    public void Offsets_are_measured_inwards_from_the_edge_regardless_of_the_padding(TextAlign at, string frame) => Stage.Run(() =>
    {
        var panel = Group(NewWindow().Node("Panel", 1000, 500), LayoutKind.Rows, pad: 40);
        panel.Node("", 100, 50, at, new(30, 12));

        Assert.Equal([frame], Frames(panel));
    });

    [Fact]
    public void Outside_a_flow_layout_children_fill_the_padded_space_or_are_centred() => Stage.Run(() =>
    {
        // The padding is in the order left, top, right, bottom: 1000 - 10 - 30 = 960 and 500 - 20
        // - 40 = 440. The second child is centred in that space, at 10 + (960 - 100) / 2 = 440.
        // The aligned and the inset child ignore it: 1000 - 88 = 912 and 1000 - 1 - 3 = 996.
        var panel = NewWindow().Node("Panel", 1000, 500)
            .With<LayoutGroup>(group => (group.Kind, group.Pad) = (LayoutKind.Stack, new(10, 20, 30, 40)));
        panel.Node();
        panel.Node("", 100, 40);
        panel.Node("", Extent.Fill(-88), 40, TextAlign.Top);
        new SceneObject("", panel).RectTransform.Place(new() { Insets = new(1, 2, 3, 4) });
        Assert.Equal(["10 20 960 440", "440 220 100 40", "44 0 912 40", "1 2 996 494"], Frames(panel));

        panel.RectTransform.Size = new(500, 500);
        Assert.Equal(["10 20 460 440", "190 220 100 40", "44 0 412 40", "1 2 496 494"], Frames(panel));
    });

    [Fact]
    public void Flexible_children_share_the_remaining_space_and_hidden_ones_leave_no_gap() => Stage.Run(() =>
    {
        // The padding leaves 980; without the icon's 140 and two gaps of 20 that is 800, or 400
        // per flexible child. Once the icon is hidden one gap is left, and (980 - 20) / 2 = 480.
        var row = Group(NewWindow().Node("Row", 1000, 100), LayoutKind.Columns, gap: 20, pad: 10);
        var icon = row.Node("", 140, 40);
        row.Node("", Fill, Fill);
        row.Node("", Fill, 20);
        Assert.Equal(["10 30 140 40", "170 10 400 80", "590 40 400 20"], Frames(row));

        icon.Active = false;
        Assert.Equal(["10 10 480 80", "510 40 480 20"], Frames(row));
    });

    [Theory]
    [InlineData(null, false, "100 0 100 50", "100 60 100 50")]
    [InlineData(TextAlign.BottomRight, false, "200 190 100 50", "200 250 100 50")]
    [InlineData(TextAlign.Left, false, "0 95 100 50", "0 155 100 50")]
    [InlineData(null, true, "100 0 100 50", "100 250 100 50")]
    public void Free_space_is_distributed_by_align_and_spread(TextAlign? align, bool spread, string first, string second) => Stage.Run(() =>
    {
        // Both children and the gap take 110 of 300. The remaining 190 go below them by default,
        // above them for BottomRight, and half to either side for Left. Spread widens the gap
        // instead, so the second child starts at 300 - 50 = 250.
        var rows = Group(NewWindow().Node("", 300, 300), LayoutKind.Rows, gap: 10, align: align);
        rows.Get<LayoutGroup>().Spread = spread;
        rows.Node("", 100, 50);
        rows.Node("", 100, 50);

        Assert.Equal([first, second], Frames(rows));
    });

    [Theory]
    [InlineData(null, "20 60 100 50")]
    [InlineData(TextAlign.Top, "75 60 100 50")] // only an explicit alignment also applies to the short row
    public void A_grid_wraps_and_is_as_high_as_its_rows(TextAlign? align, string last) => Stage.Run(() =>
    {
        // Two cells and a gap take 210 of 250; a third would need 320, so it wraps. The full row
        // is centred with 20 on either side, and a lone cell centred by itself starts at (250 -
        // 100) / 2 = 75.
        var grid = Group(NewWindow().Node("", 250, Fit), LayoutKind.Grid, gap: 10, align: align);
        for (int i = 0; i < 3; i++) grid.Node("", 100, 50);

        Assert.Equal(["20 0 100 50", "130 0 100 50", last], Frames(grid));
        Assert.Equal(110, grid.RectTransform.Size.Y);
    });

    [Fact]
    public void A_container_with_a_flexible_child_takes_all_the_space() => Stage.Run(() =>
    {
        var rows = Group(NewWindow().Node("", 600, 600), LayoutKind.Rows);
        // The Fill child makes its container 600 wide. The second container stays at its content's
        // 100 and is centred at 250.
        Group(rows.Node(), LayoutKind.Columns).Node("", Fill, 30);
        Group(rows.Node(), LayoutKind.Columns).Node("", 100, 30);

        Assert.Equal(["0 0 600 30", "250 30 100 30"], Frames(rows));
    });

    [Fact]
    public void In_an_overfull_row_the_widest_text_shrinks() => Stage.Run(() =>
    {
        var row = Group(NewWindow().Node("", 600, 60), LayoutKind.Columns);
        // The icon leaves 350 for both texts. The short one keeps its preferred width, so the long
        // one has to give up all that is missing.
        var icon = row.Node("", 250, 60);
        var brief = row.Node().WithText("Go").Get<Text>();
        var lengthy = row.Node().WithText("A translation that is far too long").Get<Text>();
        Stage.Step();

        Assert.Equal(250, icon.RectTransform.Size.X);
        Assert.Equal(brief.PreferredWidth, brief.RectTransform.Size.X);
        Assert.Equal(350 - brief.PreferredWidth, lengthy.RectTransform.Size.X, precision: 1);
    });

    [Fact]
    public void A_board_grows_with_its_wrapped_text_at_once_even_while_hidden() => Stage.Run(() =>
    {
        var window = NewWindow();
        var board = window.Node("Board", 400, Fit, TextAlign.Center);
        var content = Group(board.Node(), LayoutKind.Rows, gap: 10, pad: 50);
        var text = content.Node("", Fill, Fit).WithText("Short", wrap: true).Get<Text>();
        var button = content.Node("", 100, 80);
        Stage.Step();
        // Twice the padding of 50, one line of 34, the gap and the button. With three lines the
        // text is 102 high, which moves the button to 50 + 102 + 10 = 162.
        Assert.Equal(100 + 34 + 10 + 80, board.RectTransform.Size.Y);

        window.Active = false;
        text.Value = "Enough words to fill three lines of this narrow board";
        // No step follows: the hidden board must have its new size as soon as this call returns.
        board.RectTransform.LayoutNow();

        Assert.Equal(100 + 102 + 10 + 80, board.RectTransform.Size.Y);
        Assert.Equal("150 162 100 80", button.Frame);
    });

    [Fact]
    public void A_change_deep_inside_resizes_every_container_that_fits_its_contents() => Stage.Run(() =>
    {
        var outer = Group(NewWindow().Node("", at: TextAlign.Center), LayoutKind.Columns, pad: 5);
        var leaf = Group(outer.Node(), LayoutKind.Rows, pad: 5).Node("", 100, 100);
        Stage.Step();

        // Both containers add 5 on every side: 300 by 40 becomes 310 by 50, then 320 by 60.
        leaf.RectTransform.Size = new(300, 40);
        Stage.Step();

        Assert.Equal(new Vector2(320, 60), outer.RectTransform.Size);
    });

    [Fact]
    public void A_size_set_by_code_is_kept_unless_a_size_fitter_overrides_it() => Stage.Run(() =>
    {
        var label = NewWindow().Node("", at: TextAlign.Center).WithText("Hello");
        Stage.Step();
        // Only the width is changed by code. The height still follows the text: two lines of 34
        // make 68.
        label.RectTransform.Size = label.RectTransform.Size with { X = 500 };
        label.Get<Text>().Value = "Two\nlines";
        Stage.Step();
        Assert.Equal(new Vector2(500, 68), label.RectTransform.Size);

        label.Add<SizeFitter>().Width = true;
        Stage.Step();
        Assert.Equal(label.Get<Text>().PreferredWidth, label.RectTransform.Size.X);
    });

    [Fact]
    public void A_layout_element_caps_a_bubble_only_while_it_is_enabled() => Stage.Run(() =>
    {
        var bubble = Group(NewWindow().Node("", at: TextAlign.Center), LayoutKind.Rows, pad: 10);
        var line = bubble.Node().WithText("A long line of chat that has to wrap", wrap: true);
        var cap = line.Add<LayoutElement>();
        // The height still comes from the text: at a width of 300 it wraps into two lines, 68 + 20
        // = 88. Without the cap one line is enough, 34 + 20 = 54.
        cap.PreferredSize = new(300, -1);
        bubble.RectTransform.LayoutNow();
        Assert.Equal(new Vector2(320, 88), bubble.RectTransform.Size);

        cap.Enabled = false;
        Stage.Step();
        Assert.Equal(new Vector2(line.Get<Text>().PreferredWidth + 20, 54), bubble.RectTransform.Size);
    });

    [Fact]
    public void A_position_is_measured_from_the_new_edge_after_code_changes_anchors_and_pivot() => Stage.Run(() =>
    {
        var row = NewWindow().Node("", 400, 400).Node("", 100, 50);
        var rect = row.RectTransform;
        // Anchors and pivot all move to the top-left corner. Y points up, so -20 lies 20 below the
        // edge.
        rect.AnchorMin = Vector2.UnitY;
        rect.AnchorMax = Vector2.UnitY;
        rect.Pivot = Vector2.UnitY;
        rect.AnchoredPosition = new(10, -20);
        Assert.Equal("10 20 100 50", row.Frame);

        // The local origin is the middle of the parent of 400 by 400, hence 200 right of its left
        // edge and 200 below its top.
        rect.LocalPosition = Vector3.Zero;
        Assert.Equal(new Vector2(200, -200), rect.AnchoredPosition);
    });

    [Fact]
    public void A_clone_keeps_its_rules_and_follows_its_new_parent() => Stage.Run(() =>
    {
        var window = NewWindow();
        var prototype = window.Node("", 400, 400).Node("Row", Fill, 60, TextAlign.Top);
        prototype.Node("Half", 20, 20, TextAlign.Right);
        prototype.Active = false;

        var row = prototype.Clone(window.Node("", 800, 400));

        // The width follows the new parent, 800 instead of 400, and the child keeps to the right
        // edge: 800 - 20 = 780.
        Assert.Equal(("0 0 800 60", "780 20 20 20"), (row.Frame, row.Child("Half").Frame));
    });
}
