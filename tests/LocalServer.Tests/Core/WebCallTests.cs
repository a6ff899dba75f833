/*
 * Checks that WebCall's indexer finds the fields of a multipart form, in unusual notations and in
 * a huge body.
 */
using System.Text;

namespace LocalServer.Tests;

public class WebCallTests
{
    /// <summary>
    /// Only a line with the boundary ends a part, so other lines with dashes belong to the note.
    /// The line break before the boundary isn't part of the value, which is why the note ends with
    /// one break, not two.
    /// </summary>
    const string Parts = """
        --b
        Content-Disposition: form-data; name="user"

        Marigold
        --b
        Content-Type: text/plain
        content-disposition: form-data; name=note

        --no end
        --

        --b
        Content-Disposition: form-data; name="empty"


        --b--
        """;

    static WebCall Form(string type, string body) => new("/", Encoding.UTF8.GetBytes(body)) { Headers = { ["Content-Type"] = type } };

    [Theory]
    [InlineData("user", "Marigold")]
    [InlineData("note", "--no end\r\n--\r\n")]
    [InlineData("empty", "")]
    [InlineData("use", "")]
    public void The_values_of_a_multipart_form_are_read(string field, string expected) =>
        Assert.Equal(expected, Form("multipart/form-data; boundary=\"b\"", Parts.ReplaceLineEndings("\r\n"))[field]);

    /// <summary>A parser that rescans the text for each possible start would take far too long.</summary>
    [Fact]
    public void A_multipart_form_with_a_million_headers_is_read_in_one_pass()
    {
        // No boundary occurs in this body, so none of the names counts.
        string body = string.Concat(Enumerable.Repeat("; name=\"user\"", 1_000_000));

        Assert.Equal("", Form("multipart/form-data; boundary=b", body)["user"]);
    }
}
