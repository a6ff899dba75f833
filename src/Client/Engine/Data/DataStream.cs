using System.Runtime.InteropServices;
using System.Text;

namespace GameEngine;

/// <summary>A named wrapper that owns a stream and closes it. Text is read as UTF-8.</summary>
public class DataStream(string name, Stream? stream, object? data = null, bool isInternal = false) : AllocatedObject
{
    readonly uint length = (uint)(stream?.Length ?? 0);
    Stream? stream = stream;

    public string getName() => name;
    public object? getData() => data;
    public Stream? getStream() => stream;
    public bool isInternalFormat() => isInternal;

    /// <summary>Length in bytes when the wrapper was created.</summary>
    public uint size() => length;

    public virtual bool isReadable() => stream?.CanRead == true;
    public virtual bool isWriteable() => stream?.CanWrite == true;
    public virtual uint tell() => (uint)(stream?.Position ?? 0);
    public virtual bool eof() => stream == null || stream.Position >= stream.Length;
    public virtual void seek(uint pos) => stream?.Seek(pos, SeekOrigin.Begin);
    public virtual void skip(long count) => stream?.Seek(count, SeekOrigin.Current);

    public virtual uint read(byte[] buf, uint count) => (uint)(stream?.Read(buf, 0, (int)count) ?? 0);

    /// <summary>Returns the position after the write, not the count.</summary>
    public virtual uint write(byte[] buf, uint count)
    {
        stream?.Write(buf, 0, (int)count);
        return tell();
    }

    /// <summary>
    /// Reads a line into the buffer, appends a 0, and returns the line's length. Lines of more than <paramref name="maxCount"/> bytes,
    /// including the delimiter, are read in several parts.
    /// </summary>
    public virtual uint readLine(char[] buf, uint maxCount, string delim = "\n")
    {
        string line = readUntil(delim, maxCount);
        line.CopyTo(buf);
        buf[line.Length] = '\0';
        return (uint)line.Length;
    }

    public virtual string getLine(bool trimAfter = true) => trimAfter ? readUntil("\n").Trim() : readUntil("\n");

    /// <summary>Returns the number of bytes skipped, including the delimiter.</summary>
    public virtual uint skipLine(string delim = "\n")
    {
        uint before = tell();
        readUntil(delim);
        return tell() - before;
    }

    public virtual string getAsString()
    {
        if (stream == null) return "";

        using var reader = new StreamReader(stream, leaveOpen: true);
        return reader.ReadToEnd();
    }

    public virtual void close()
    {
        stream?.Dispose();
        stream = null;
        data = null;
    }

    public override void destroy() => close();

    string readUntil(string delim, uint maxCount = uint.MaxValue)
    {
        byte[] end = Encoding.UTF8.GetBytes(delim);
        List<byte> bytes = [];
        while (bytes.Count < maxCount && stream?.ReadByte() is >= 0 and int next)
        {
            bytes.Add((byte)next);
            if (!CollectionsMarshal.AsSpan(bytes).EndsWith(end)) continue;

            bytes.RemoveRange(bytes.Count - end.Length, end.Length);
            break;
        }

        string line = Encoding.UTF8.GetString([.. bytes]);
        return delim.Contains('\n') && line.EndsWith('\r') ? line[..^1] : line;
    }
}
