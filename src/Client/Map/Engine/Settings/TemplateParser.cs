using System.Text;

namespace Skeln.Map;

/// <summary>Fills a text in which names stand between dollar signs. What has no value adds nothing.</summary>
public sealed class TemplateParser
{
    readonly Dictionary<string, string> replacements = [];
    string input = "";

    public void SetInput(string input) => this.input = input;

    /// <summary>It stays for the next text.</summary>
    public void SetReplacement(string name, string value) => replacements[name] = value;

    /// <exception cref="FormatException">A name has no end.</exception>
    public string Generate()
    {
        string[] parts = input.Split('$');
        if (parts.Length % 2 == 0) throw new FormatException("A \"$\" has no second one.");

        var text = new StringBuilder();
        for (int i = 0; i < parts.Length; i++)
            text.Append(i % 2 == 0 ? parts[i] : replacements.GetValueOrDefault(parts[i]));
        return text.ToString();
    }
}
