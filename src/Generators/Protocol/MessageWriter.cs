/*
 * Turns parsed schema definitions into C# source text, appended to the shared StringBuilder. Write
 * handles one definition: an enum, or a class whose properties, error-code members, Encode and
 * Decode follow in that order. Types are plain names, looked up among the scalars and then in the
 * definitions, and a name found in neither counts as a message. The dictionary must therefore hold
 * every enum, and every answer to a request, before the first call. Encode and Decode both take
 * their tags from Tag, which keeps the two sides in step.
 */
using System.Security;
using System.Text;
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis.CSharp;

namespace Generators.Protocol;

/// <summary>Writes definitions as C#. Each field costs one statement in Encode and one case in Decode: the streams do the rest.</summary>
sealed class MessageWriter(StringBuilder code, Dictionary<string, Definition> definitions)
{
    /// <summary>Wire types.</summary>
    const int Varint = 0, Fixed64 = 1, LengthDelimited = 2, Fixed32 = 5;

    /// <summary>Per scalar type: its C# type, its name in the stream operations and its wire type.</summary>
    static readonly Dictionary<string, (string CSharp, string Operation, int Wire)> scalars = new()
    {
        ["int32"] = ("int", "Int32", Varint),
        ["int64"] = ("long", "Int64", Varint),
        ["uint32"] = ("uint", "UInt32", Varint),
        ["uint64"] = ("ulong", "UInt64", Varint),
        ["sint32"] = ("int", "SInt32", Varint),
        ["sint64"] = ("long", "SInt64", Varint),
        ["bool"] = ("bool", "Bool", Varint),
        ["float"] = ("float", "Float", Fixed32),
        ["double"] = ("double", "Double", Fixed64),
        ["string"] = ("string", "String", LengthDelimited),
    };

    public void Write(Definition definition)
    {
        if (definition.IsEnum)
            WriteEnum(definition);
        else
            WriteMessage(definition);
    }

    /// <summary>
    /// Values keep their schema order. Invariant formatting matters because numbers may be
    /// negative, and some cultures write another minus sign, which wouldn't compile.
    /// </summary>
    void WriteEnum(Definition definition)
    {
        code.AppendLine($"\npublic enum {definition.Name}\n{{");
        foreach (var value in definition.Members)
            Declare(value, FormattableString.Invariant($"{Id(value)} = {value.Number},"));
        code.AppendLine("}");
    }

    void WriteMessage(Definition message)
    {
        // Sorting makes Encode write ascending field numbers, whatever order the schema lists them
        // in.
        var fields = message.Members.OrderBy(field => field.Number).ToList();
        var result = fields.Find(IsResult);
        // An error-code field takes precedence: a message that has one never becomes an IRequest,
        // even if an answer to it exists.
        string kind = result != null ? "IResultMessage"
            : AnswerTo(message) is { } answer ? $"IRequest<{answer}>"
            : "IMessage";

        code.AppendLine($"\npublic sealed partial class {message.Name} : {kind}\n{{");
        WriteProperties(fields);
        if (result != null) WriteResult(message, result);
        WriteEncode(fields);
        WriteDecode(fields);
        code.AppendLine("}");
    }

    void WriteProperties(List<Member> fields)
    {
        var cases = fields.FindAll(field => field.IsOneOf);
        // All oneof cases share one slot, so its type must suit every one of them. Strings and
        // messages need only an object reference; a single float or long among them calls for the
        // variant that also has room for 64 bits.
        string slot = cases.TrueForAll(field => IsObject(field.Type)) ? "DiscriminatedUnionObject" : "DiscriminatedUnion64Object";
        if (cases.Count > 0) code.AppendLine($"    {slot} _slot;");
        foreach (var field in fields.Except(cases))
            Declare(field, $"public {PropertyType(field)} {Id(field)} {{ get; set; }}{Initializer(field)}");
        foreach (var field in cases) DeclareCase(field, slot);
    }

    /// <summary>
    /// The conversion lets a bare ErrCode stand where the message is expected; the other fields
    /// keep their initial values.
    /// </summary>
    void WriteResult(Definition message, Member result)
    {
        code.AppendLine($"    ErrCode IResultMessage.Result {{ get => {Id(result)}; set => {Id(result)} = value; }}");
        code.AppendLine($"    public static implicit operator {message.Name}(ErrCode result) => new() {{ {Id(result)} = result }};");
    }

    void WriteEncode(List<Member> fields)
    {
        code.AppendLine("    public void Encode(CodedOutputStream _w)\n    {");
        foreach (var field in fields) code.AppendLine($"        {Encoding(field)}");
        code.AppendLine("    }");
    }

    /// <summary>Writes the method that reads a message. It first resets every field, because default values aren't transmitted.</summary>
    void WriteDecode(List<Member> fields)
    {
        code.AppendLine("    public void Decode(CodedInputStream _r)\n    {");
        // This clears every oneof case at once, which is why the loop below leaves them out.
        if (fields.Exists(field => field.IsOneOf)) code.AppendLine("        _slot = default;");
        foreach (var field in fields.Where(field => !field.IsOneOf))
            code.AppendLine(field.IsCollection ? $"        {Id(field)}.Clear();" : $"        {Id(field)} = {Default(field.Type)};");

        // ReadTag returns 0 at the end of the message. Map cases reuse _t for their inner loop and
        // leave it at 0, which does no harm because the outer loop assigns it again before testing
        // it.
        code.AppendLine("        for (uint _t; (_t = _r.ReadTag()) != 0;) switch (_t)\n        {");
        foreach (var field in fields) code.AppendLine($"            case {Tag(field)}: {Decoding(field)} break;");
        // Tags include the wire type, so a known field number that arrives with another wire type
        // is skipped here as well.
        code.AppendLine("            default: _r.SkipLastField(); break;\n        }\n    }");
    }

    /// <summary>
    /// The name of the answer to a request, such as EraLevelUpAck for EraLevelUpReq. Null if the message has no answer.
    /// </summary>
    string? AnswerTo(Definition message)
    {
        string answer = Regex.Replace(message.Name, "Req$", "Ack");
        // Without the Req suffix the name comes back unchanged; the comparison keeps such a
        // message from being found as its own answer.
        return answer != message.Name && definitions.ContainsKey(answer) ? answer : null;
    }

    void Declare(Member member, string declaration)
    {
        // The text lands in an XML comment, where a raw < or & would be malformed.
        if (member.Meaning != "")
            code.AppendLine($"    /// <summary>{SecurityElement.Escape(member.Meaning)}</summary>");
        code.AppendLine($"    {declaration}");
    }

    void DeclareCase(Member field, string slot)
    {
        string type = CSharpType(field.Type);
        // The switch sees C# names, so int64 and sint64 both arrive as long.
        string getter = IsObject(field.Type) ? $"({type})_slot.Object" : type switch
        {
            "float" => "_slot.Single",
            "long" => "_slot.Int64",
            _ => $"({type})_slot.Int32",
        };
        // Setting one case replaces the whole slot: once field 4 is set, field 3 reads as its
        // default again.
        Declare(field, $"public {type} {Id(field)} {{ get => _slot.Is({field.Number}) ? {getter} : {Default(field.Type)}; " +
            $"set => _slot = new {slot}({field.Number}, value); }}");
        // This method and the next use the bare name, because an @ in the middle of an identifier
        // wouldn't compile, and with a prefix a keyword is harmless.
        code.AppendLine($"    public bool ShouldSerialize{field.Name}() => _slot.Is({field.Number});");
        code.AppendLine($"    public void Reset{field.Name}() => {slot}.Reset(ref _slot, {field.Number});");
    }

    string Encoding(Member field)
    {
        string name = Id(field);
        int tag = Tag(field);
        // Maps come first: they aren't marked as repeated and would otherwise be written as a
        // single value.
        if (field.KeyType is { } key) return EncodingOfMap(field, key);
        if (!field.IsRepeated) return Put(field.Type, tag, name);
        return IsObject(field.Type) ? $"_w.WriteEach({tag}, {name});" : $"_w.WritePacked{Operation(field.Type)}({tag}, {name});";
    }

    /// <summary>Each entry of a map is a message of its own: field 1 holds the key, field 2 the value.</summary>
    string EncodingOfMap(Member map, string key) =>
        $"foreach (var _e in {Id(map)}) {{ int _at = _w.BeginNested({Tag(map)}); " +
        $"{Put(key, Tag(1, key), "_e.Key")} {Put(map.Type, Tag(2, map.Type), "_e.Value")} _w.EndNested(_at); }}";

    /// <inheritdoc cref="EncodingOfMap"/>
    string DecodingOfMap(Member map, string key) =>
        $"if (_r.BeginNested(out int _outer{map.Number})) {{ " +
        $"{CSharpType(key)} _k = {Default(key)}; {CSharpType(map.Type)} _v = {Default(map.Type)}; " +
        $"while ((_t = _r.ReadTag()) != 0) " +
        $"if (_t == {Tag(1, key)}) _k = {Take(key)}; " +
        $"else if (_t == {Tag(2, map.Type)}) _v = {Take(map.Type)}; " +
        $"else _r.SkipLastField(); " +
        $"_r.EndEntry(_outer{map.Number}, {Id(map)}, _k, _v); }}";

    /// <summary>
    /// The order of the tests matters, as each relies on the earlier ones having returned. All
    /// generated cases share the scope of one switch block, so their locals need braces or, like
    /// _outer, the field number in their name.
    /// </summary>
    string Decoding(Member field)
    {
        string name = Id(field);
        if (field.KeyType is { } key) return DecodingOfMap(field, key);
        if (field.IsRepeated && !IsObject(field.Type)) return $"_r.ReadPacked{Operation(field.Type)}({name});";
        if (field.IsRepeated && IsMessage(field.Type)) return $"{{ var _e = new {field.Type}(); _r.ReadMessage(_e); {name}.Add(_e); }}";
        // Only strings get here; lists of numbers, enums and messages have returned above.
        if (field.IsRepeated) return $"{name}.Add({Take(field.Type)});";
        if (IsMessage(field.Type)) return $"_r.ReadMessage({name} = new {field.Type}());";

        // Only error codes in fields of this name are passed to PType.OnMessageGotErrorCode.
        return IsResult(field) && field.Name == "errCode" ? $"{name} = _r.ReadErrCode();" : $"{name} = {Take(field.Type)};";
    }

    string Put(string type, int tag, string value) => $"_w.Write{Operation(type)}({tag}, {(IsEnum(type) ? "(int)" : "")}{value});";

    /// <summary>
    /// The message branch serves map values only, since Decoding handles message fields and lists
    /// itself.
    /// </summary>
    string Take(string type) => IsMessage(type)
        ? $"({type})_r.ReadMessage(new {type}())"
        : $"{(IsEnum(type) ? $"({type})" : "")}_r.Read{Operation(type)}()";

    string PropertyType(Member field) => field switch
    {
        { KeyType: { } key } => $"Dictionary<{CSharpType(key)}, {CSharpType(field.Type)}>",
        { IsRepeated: true } => $"List<{CSharpType(field.Type)}>",
        _ => CSharpType(field.Type),
    };

    /// <summary>
    /// Must agree with Default and the Clear calls in Decode, so that a new object equals one
    /// decoded from empty input.
    /// </summary>
    static string Initializer(Member field) => field.IsCollection ? " = new();"
        : field.Type == "string" ? " = \"\";"
        : "";

    string Default(string type) => type == "string" ? "\"\""
        : IsMessage(type) ? "null"
        : "default";

    /// <summary>
    /// A collection is length-delimited whatever its elements are: int32 field 3 has tag 3 &lt;&lt;
    /// 3 | 0 = 24, but a repeated int32 field 3 has 3 &lt;&lt; 3 | 2 = 26.
    /// </summary>
    int Tag(Member field) => field.IsCollection ? field.Number << 3 | LengthDelimited : Tag(field.Number, field.Type);

    int Tag(int number, string type) => number << 3 | WireOf(type);

    int WireOf(string type) => scalars.TryGetValue(type, out var scalar) ? scalar.Wire
        : IsEnum(type) ? Varint
        : LengthDelimited;

    string Operation(string type) => scalars.TryGetValue(type, out var scalar) ? scalar.Operation
        : IsEnum(type) ? "Enum"
        : "Message";

    static string CSharpType(string type) => scalars.TryGetValue(type, out var scalar) ? scalar.CSharp : type;

    static string Id(Member member) => SyntaxFacts.GetKeywordKind(member.Name) == SyntaxKind.None ? member.Name : "@" + member.Name;

    static bool IsResult(Member field) => field is { Type: "ErrCode", IsCollection: false };

    bool IsEnum(string type) => definitions.TryGetValue(type, out var definition) && definition.IsEnum;

    bool IsMessage(string type) => !scalars.ContainsKey(type) && !IsEnum(type);

    bool IsObject(string type) => type == "string" || IsMessage(type);
}
