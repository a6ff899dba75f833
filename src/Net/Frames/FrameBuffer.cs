using Helper;

namespace Net.Common;

/// <summary>
/// Buffers a byte stream and splits it into length-prefixed frames. For a long frame, it grows with the data received, not at once.
/// </summary>
sealed class FrameBuffer
{
    const int InitialMax = 64 << 10;

    byte[] bytes = new byte[4096];
    int start;
    int end;

    /// <summary>Where to write the next bytes. Never empty after <see cref="TryTake"/> has returned false.</summary>
    public Span<byte> Room => bytes.AsSpan(end);

    public void Advance(int count) => end += count;

    /// <summary>Returns the next complete frame without its prefix. The segment is valid until the next call.</summary>
    public bool TryTake(out ArraySegment<byte> frame)
    {
        frame = default;
        int present = end - start;
        if (present < NetHelper.PackHeadSize)
        {
            EnsureRoom(NetHelper.PackHeadSize);
            return false;
        }

        int length = NetHelper.ToInt32(bytes, start);
        if (length is < 0 or > NetHelper.MaxFrameSize)
            throw new InvalidDataException($"A frame claims a length of {length} bytes.");

        int size = NetHelper.PackHeadSize + length;
        if (present < size)
        {
            EnsureRoom(size);
            return false;
        }

        frame = new ArraySegment<byte>(bytes, start + NetHelper.PackHeadSize, length);
        start += size;
        return true;
    }

    /// <summary>Makes room for the rest of a frame, or for the next part of a long one.</summary>
    /// <param name="frameSize">Including the prefix.</param>
    void EnsureRoom(int frameSize)
    {
        int present = end - start;
        int currentMax = Math.Max(InitialMax, 2 * present);
        int size = Math.Min(frameSize, currentMax);
        if (start == 0 && size <= bytes.Length) return;

        var rest = bytes.AsSpan(start..end);
        if (size > bytes.Length)
        {
            const uint largest = NetHelper.PackHeadSize + NetHelper.MaxFrameSize;
            uint newSize = BitOperations.RoundUpToPowerOf2((uint)size + 1);
            bytes = new byte[Math.Min(newSize, largest)];
        }

        rest.CopyTo(bytes);
        start = 0;
        end = rest.Length;
    }
}
