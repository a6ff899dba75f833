/*
 * Checks the tool that turns SVG files into a pack of drawings. SvgTranslator is given single
 * drawings as bytes and must refuse broken ones and stay off the network. DrawingPack is run
 * repeatedly on a temporary folder, with files changed, added, deleted or broken between the runs,
 * and its drawings.zip is compared before and after.
 */
using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using System.Text;
using DrawingBuilder;

namespace Platform.Tests;

public class DrawingBuilderTests
{
    /// <summary>
    /// {0} is replaced by the listener's address. The doubled braces of the style sheet are needed
    /// because string.Format turns them into single ones.
    /// </summary>
    [Theory]
    [InlineData("""<image href="{0}/a.png" width="5" height="5"/>""")]
    [InlineData("""<use href="{0}/a.svg#a"/>""")]
    [InlineData(
        """<style>@import url("{0}/a.css"); @font-face {{ font-family: a; src: url("{0}/a.ttf") }}</style>""" +
        """<text font-family="a">a</text>""")]
    public void A_drawing_accesses_no_network_address(string part)
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();

        SvgTranslator.Translate(Svg(string.Format(part, $"http://{listener.LocalEndpoint}")));

        // An attempt to connect would wait here even after the client gave up on it, since nothing
        // accepts it.
        Assert.False(listener.Pending());
    }

    /// <summary>
    /// The cases are text that isn't XML, a view of zero width, an element left open and a slice
    /// with too few numbers.
    /// </summary>
    [Theory]
    [InlineData("no picture")]
    [InlineData("""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 0 9"/>""")]
    [InlineData("""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><path></svg>""")]
    [InlineData("""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9" data-slice="x 3"/>""")]
    public void A_broken_drawing_is_refused(string svg) =>
        Assert.Throws<InvalidDataException>(() => SvgTranslator.Translate(Encoding.UTF8.GetBytes(svg)));

    [Fact]
    public void Only_changed_drawings_are_converted_and_a_broken_one_leaves_the_pack_unchanged()
    {
        using var folder = new TempFolder();
        Write("same", "#F00");
        Write("changed", "#F00");
        Write("gone", "#F00");
        Assert.True(new DrawingPack(folder.Path).Update());
        var before = Packed();
        Assert.Equal(["changed.svg", "gone.svg", "same.svg"], before.Keys.Order());

        Write("changed", "#00F");
        Write("new", "#F00");
        File.Delete(folder["gone.svg"]);
        Assert.True(new DrawingPack(folder.Path).Update());
        var after = Packed();
        Assert.Equal(["changed.svg", "new.svg", "same.svg"], after.Keys.Order());
        // Checksum and date both match, so the entry was carried over with its old date.
        Assert.Equal(before["same.svg"], after["same.svg"]);
        // Only the checksum is compared: zip dates have steps of two seconds, so both runs may
        // carry the same one.
        Assert.NotEqual(before["changed.svg"].Crc, after["changed.svg"].Crc);

        File.WriteAllText(folder["same.svg"], "no picture");
        // One unreadable file makes the whole update fail, and the entries of the last good run
        // stay, including the one for the broken file.
        Assert.False(new DrawingPack(folder.Path).Update());
        Assert.Equal(after, Packed());

        void Write(string name, string color) =>
            File.WriteAllBytes(folder[$"{name}.svg"], Svg($"""<path d="M0 0h9v9z" fill="{color}"/>"""));

        // Closes the archive before returning, so the next Update can replace the file.
        Dictionary<string, (uint Crc, DateTimeOffset Date)> Packed()
        {
            using var zip = ZipFile.OpenRead(folder["drawings.zip"]);
            return zip.Entries.ToDictionary(entry => entry.FullName, entry => (entry.Crc32, entry.LastWriteTime));
        }
    }

    static byte[] Svg(string content) =>
        Encoding.UTF8.GetBytes($"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9">{content}</svg>""");
}
