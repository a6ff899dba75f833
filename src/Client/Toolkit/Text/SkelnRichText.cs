using System.Text;
using System.Text.RegularExpressions;

namespace Skeln.UI;

/// <summary>A link in a rich text. The indexes are the start and the end of its label in the text as it is laid out.</summary>
public sealed record HrefInfo(int Id, string Name, int StartIndex, int EndIndex);

/// <summary>
/// A text with emoji and links: [1#Smile] is an emoji of set 1, [-1#words] a link, [-2#address] one to a page outside the game.
/// It draws the emoji among its own letters, so they move, fade and are clipped with them.
/// </summary>
public partial class SkelnRichText : SkelnText, IClickHandler, IHitFilter
{
    const string linkColorStr = "#0008F6";
    const string VariationSelector = "\uFE0F";
    const int PageLink = -2;

    /// <summary>Shows only as much of the end as fits one line, without links.</summary>
    public bool IsShowTextEnd;

    /// <summary>Hears the name and the number, without its sign, of a link that was clicked.</summary>
    public Action<string, int>? OnHrefClick;

    SkelnTextManager? inlineManager;

    /// <summary>What <see cref="Shown"/> was made from. Null has it made again.</summary>
    (string Text, float Width)? madeFrom;

    [GeneratedRegex(@"\[(\-{0,1}\d{0,})#(.+?)\]", RegexOptions.Singleline)]
    public static partial Regex TagRegex { get; }

    /// <summary>Takes the text with its tags, and gives it as it is laid out.</summary>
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

    /// <summary>Answers clicks only where a link lies under the mouse.</summary>
    public bool AnswersClick =>
        OnHrefClick != null && LinkAt(Input.Pointer, SceneObject.FindAbove<Canvas>()?.EventCamera) != null;

    /// <summary>Layout and drawing ask for it again and again, so it is kept until text or width change.</summary>
    OutputText Shown
    {
        get
        {
            var source = (Text: base.Value, Width: IsShowTextEnd ? RectTransform.Size.X : 0);
            if (madeFrom != source)
            {
                field = inlineManager == null
                    ? new(source.Text, [], [])
                    : GetOutputText(IsShowTextEnd ? UpdateShowEndStr(source.Text) : source.Text);
                madeFrom = source;
            }

            return field;
        }
    } = new("", [], []);

    /// <summary>The text for a place that shows no links: only their labels are left.</summary>
    public static string WithoutLinks(string text) =>
        TagRegex.Replace(text, static tag => tag.Groups[1].Value is ['-', ..] ? $"[{tag.Groups[2].Value}]" : tag.Value);

    public HrefInfo? HrefInfo(int id) => Shown.Links.Find(link => link.Id == id);

    /// <summary>Where a link's label stands in the text's rectangle: a box for each line.</summary>
    public IEnumerable<Rect> BoxesOf(HrefInfo link) => Layout.Characters.ToArray()
        .Where(character => character.Index >= link.StartIndex && character.Index < link.EndIndex)
        .GroupBy(character => character.Line, character => character.Box, (_, boxes) => boxes.Aggregate(Around));

    /// <summary>A long press isn't meant for the link, but for what can be done with the whole line.</summary>
    public void OnPointerClick(PointerData data)
    {
        if (data.Pressed.Alive?.Find<EventTriggerListener>() is { IsLongPress: true }) return;

        if (LinkAt(data.Position, data.Camera) is { } link) OnHrefClick?.Invoke(link.Name, link.Id);
    }

    /// <summary>Beside links that lead somewhere, touches go to what lies behind, unless a listener wants them here.</summary>
    bool IHitFilter.IsHit(Vector2 screenPoint, Camera? camera) =>
        SceneObject.Find<PointerListener>() != null || (OnHrefClick != null && LinkAt(screenPoint, camera) != null);

    protected override void OnEnable()
    {
        base.OnEnable();
        inlineManager = SceneObject.FindAbove<SkelnTextManager>();
        Tags = true;
        Touchable = true;
        madeFrom = null;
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

    static Rect Around(Rect a, Rect b)
    {
        var min = Vector2.Min(a.Min, b.Min);
        var size = Vector2.Max(a.Max, b.Max) - min;
        return new(min.X, min.Y, size.X, size.Y);
    }

    HrefInfo? LinkAt(Vector2 screenPoint, Camera? camera) => RectTransform.ScreenToLocal(screenPoint, camera, out var point)
        ? Shown.Links.Find(link => BoxesOf(link).Any(box => box.Contains(point)))
        : null;

    /// <summary>The text in pieces. A tag that names no emoji stays plain.</summary>
    IEnumerable<Piece> Pieces(string input)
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
        foreach (var piece in Pieces(input))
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

    string UpdateShowEndStr(string input)
    {
        float room = RectTransform.Size.X - Pad.X - Pad.Z;
        if (Measure(GetOutputText(input).Text, default).Size.X <= room) return input;

        string kept = "";
        foreach (var piece in Pieces(input).Where(piece => !piece.IsLink).Reverse())
        {
            if (piece.Emoji is { } emoji)
            {
                room -= emoji.Size * emoji.Width;
                if (room < 0) return kept;
            }
            else
            {
                string end = EndThatFits(piece.Text, ref room);
                if (room < 0) return end + kept;
            }

            kept = piece.Text + kept;
        }

        return kept;
    }

    /// <summary>The last characters of a text, as many as fit. The room shrinks by them, to below 0 when some were left out.</summary>
    string EndThatFits(string text, ref float room)
    {
        var characters = Measure(text, default).Characters;
        for (int i = characters.Length - 1; i >= 0; i--)
        {
            room -= characters[i].Advance;
            if (room < 0) return i + 1 < characters.Length ? text[characters[i + 1].Index..] : "";
        }

        return text;
    }

    /// <summary>The text as it is laid out, with its links, and its emoji by the index of the gap that is kept for each.</summary>
    sealed record OutputText(string Text, Dictionary<int, SpriteInforGroup> EmojiAt, List<HrefInfo> Links);

    /// <summary>Words, a link or an emoji.</summary>
    /// <param name="Number">Below 0 for a link.</param>
    readonly record struct Piece(string Text, int Number = 0, string Name = "", SpriteInforGroup? Emoji = null)
    {
        public bool IsLink => Number < 0;
    }
}
