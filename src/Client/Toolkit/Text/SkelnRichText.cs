using System.Text;
using System.Text.RegularExpressions;

namespace Skeln.UI;

/// <summary>
/// A link in a rich text. The indexes are the start and end of its label in <see cref="SkelnRichText.Value"/>, which contains formatting
/// tags.
/// </summary>
public sealed record HrefInfo(int Id, string Name, int StartIndex, int EndIndex);

/// <summary>
/// Text with emoji and links: [1#Smile] is an emoji from set 1, [-1#words] a link, and [-2#address] a link to a page outside the game.
/// Emoji are drawn together with the letters, so they move, fade and are clipped with them.
/// </summary>
public partial class SkelnRichText : SkelnText, IClickHandler, IHitFilter
{
    const string linkColorStr = "#0008F6";
    const string VariationSelector = "\uFE0F";
    const int PageLink = -2;

    /// <summary>Whether to show only the end of a text that doesn't fit on one line, without its links.</summary>
    public bool IsShowTextEnd;

    /// <summary>Called when a link is clicked, with its name and its number without the sign.</summary>
    public Action<string, int>? OnHrefClick;

    SkelnTextManager? inlineManager;

    /// <summary>The source of the cached <see cref="Shown"/>. Null forces an update.</summary>
    (string Text, float Width)? shownSource;

    [GeneratedRegex(@"\[(\-{0,1}\d{0,})#(.+?)\]", RegexOptions.Singleline)]
    public static partial Regex TagRegex { get; }

    /// <summary>Set this to the text with its tags. Returns the displayed text, in which formatting tags replace them.</summary>
    public override string Value { get => Shown.Text; set => base.Value = value; }

    /// <summary>The text with its tags.</summary>
    public string Source
    {
        get => base.Value;
        set
        {
            if (Key == "") base.Value = value;
        }
    }

    public bool HaveHrefInfo => Shown.Links.Count > 0;

    /// <summary>True only while the mouse is over a link.</summary>
    public bool RespondsToClick =>
        OnHrefClick != null && LinkAt(Input.Pointer, SceneObject.FindAbove<Canvas>()?.EventCamera) != null;

    /// <summary>Cached, since layout and drawing read it repeatedly.</summary>
    OutputText Shown
    {
        get
        {
            var source = (Text: base.Value, Width: IsShowTextEnd ? RectTransform.Size.X : 0);
            if (shownSource != source)
            {
                field = inlineManager == null
                    ? new(source.Text, [], [])
                    : GetOutputText(IsShowTextEnd ? GetFittingEnd(source.Text) : source.Text);
                shownSource = source;
            }

            return field;
        }
    } = new("", [], []);

    /// <summary>Replaces each link by its name in brackets, for places that can't show links.</summary>
    public static string WithoutLinks(string text) =>
        TagRegex.Replace(text, static tag => tag.Groups[1].Value is ['-', ..] ? $"[{tag.Groups[2].Value}]" : tag.Value);

    public HrefInfo? HrefInfo(int id) => Shown.Links.Find(link => link.Id == id);

    /// <summary>Returns the boxes of a link's label within the text's rectangle, one per line.</summary>
    public IEnumerable<Rect> BoxesOf(HrefInfo link) => Layout.Characters.ToArray()
        .Where(character => character.Index >= link.StartIndex && character.Index < link.EndIndex)
        .GroupBy(character => character.Line, character => character.Box, (_, boxes) => boxes.Aggregate(Union));

    /// <summary>Ignores long presses, which are meant for the whole line instead of the link.</summary>
    public void OnPointerClick(PointerData data)
    {
        if (data.Pressed.Alive?.Find<EventTriggerListener>() is { IsLongPress: true }) return;

        if (LinkAt(data.Position, data.Camera) is { } link) OnHrefClick?.Invoke(link.Name, link.Id);
    }

    /// <summary>
    /// Only links that do something take touches. Elsewhere, touches pass through, unless there is a listener on this node.
    /// </summary>
    bool IHitFilter.IsHit(Vector2 screenPoint, Camera? camera) =>
        SceneObject.Find<PointerListener>() != null || (OnHrefClick != null && LinkAt(screenPoint, camera) != null);

    protected override void OnEnable()
    {
        base.OnEnable();
        inlineManager = SceneObject.FindAbove<SkelnTextManager>();
        Tags = true;
        Touchable = true;
        shownSource = null;
        MarkDirty(layout: true);
    }

    protected override void Build(QuadMesh mesh)
    {
        base.Build(mesh);
        var emojiAt = Shown.EmojiAt;
        if (emojiAt.Count == 0) return;

        foreach (var character in Layout.Characters)
        {
            if (!emojiAt.TryGetValue(character.Index, out var emoji)) continue;

            Vector2 size = new(character.Box.Width, character.Box.Width / emoji.Width);
            var corner = character.Box.Center - size / 2 + new Vector2(emoji.XOffset, emoji.YOffset) * emoji.Width;
            mesh.Add(new Rect(corner.X, corner.Y, size.X, size.Y), emoji.Sprite!, Color.White with { A = Color.A }, PixelScale);
        }
    }

    static Rect Union(Rect a, Rect b)
    {
        var min = Vector2.Min(a.Min, b.Min);
        var size = Vector2.Max(a.Max, b.Max) - min;
        return new(min.X, min.Y, size.X, size.Y);
    }

    HrefInfo? LinkAt(Vector2 screenPoint, Camera? camera) => RectTransform.ScreenToLocal(screenPoint, camera, out var point)
        ? Shown.Links.Find(link => BoxesOf(link).Any(box => box.Contains(point)))
        : null;

    /// <summary>Splits the text into pieces. A tag that is neither a link nor a known emoji remains plain text.</summary>
    IEnumerable<Piece> SplitIntoPieces(string input)
    {
        int copied = 0;
        foreach (Match tag in TagRegex.Matches(input))
        {
            string digits = tag.Groups[1].Value;
            string name = tag.Groups[2].Value;
            if (digits is "" or "-") digits = "0";
            if (!int.TryParse(digits, out int number)) continue;

            var emoji = inlineManager!.FindEmoji(number, name);
            if (number >= 0 && emoji == null) continue;

            string before = input[copied..tag.Index];
            if (before is not ("" or VariationSelector)) yield return new(before);
            yield return new(tag.Value, number, name, emoji);
            copied = tag.Index + tag.Length;
        }

        string rest = input[copied..];
        if (rest is not ("" or VariationSelector)) yield return new(rest);
    }

    OutputText GetOutputText(string input)
    {
        var output = new StringBuilder();
        var emojiAt = new Dictionary<int, SpriteInforGroup>();
        var links = new List<HrefInfo>();
        foreach (var piece in SplitIntoPieces(input))
        {
            if (piece.Emoji is { } emoji)
            {
                emojiAt[output.Length] = emoji;
                output.Append(FormattableString.Invariant($"<quad size={emoji.Size} width={emoji.Width} />"));
            }
            else if (piece.IsLink)
            {
                int start = output.Append($"<color={linkColorStr}>[").Length;
                output.Append(piece.Number == PageLink ? LocalizationMgr.Get("Mail_Address_Link_Text") : piece.Name);
                links.Add(new(-piece.Number, piece.Name, start, output.Length));
                output.Append("]</color>");
            }
            else
            {
                output.Append(piece.Text);
            }
        }

        return new($"{output}", emojiAt, links);
    }

    string GetFittingEnd(string input)
    {
        float room = RectTransform.Size.X - Pad.X - Pad.Z;
        if (Measure(GetOutputText(input).Text, default).Size.X <= room) return input;

        string tail = "";
        foreach (var piece in SplitIntoPieces(input).Where(piece => !piece.IsLink).Reverse())
        {
            if (piece.Emoji is { } emoji)
            {
                room -= emoji.Size * emoji.Width;
                if (room < 0) return tail;
            }
            else
            {
                string end = FittingSuffix(piece.Text, ref room);
                if (room < 0) return end + tail;
            }

            tail = piece.Text + tail;
        }

        return tail;
    }

    /// <summary>
    /// Returns as many characters from the end of the text as fit. Subtracts their width from the room, which becomes negative if some were
    /// left out.
    /// </summary>
    string FittingSuffix(string text, ref float room)
    {
        var characters = Measure(text, default).Characters;
        for (int i = characters.Length - 1; i >= 0; i--)
        {
            room -= characters[i].Advance;
            if (room < 0) return i + 1 < characters.Length ? text[characters[i + 1].Index..] : "";
        }

        return text;
    }

    /// <summary>The displayed text with its links, and its emoji by the index of the gap reserved for each.</summary>
    sealed record OutputText(string Text, Dictionary<int, SpriteInforGroup> EmojiAt, List<HrefInfo> Links);

    /// <summary>Plain text, a link or an emoji.</summary>
    /// <param name="Number">Negative for a link.</param>
    readonly record struct Piece(string Text, int Number = 0, string Name = "", SpriteInforGroup? Emoji = null)
    {
        public bool IsLink => Number < 0;
    }
}
