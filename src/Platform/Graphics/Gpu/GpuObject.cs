using System.Collections.Concurrent;

namespace Platform;

/// <summary>
/// An object on the graphics card. Once disposed or garbage-collected, it is deleted there before the next frame is drawn.
/// </summary>
sealed unsafe class GpuObject : IDisposable
{
    static readonly ConcurrentQueue<(nint Delete, int Id)> trash = new();

    readonly nint delete;

    GpuObject(delegate* unmanaged<int, int*, void> generate, delegate* unmanaged<int, int*, void> delete)
    {
        Id = GL.Make(generate);
        this.delete = (nint)delete;
    }

    ~GpuObject() => trash.Enqueue((delete, Id));

    public int Id { get; }

    public static GpuObject Texture() => new(GL.GenTextures, GL.DeleteTextures);
    public static GpuObject Buffer() => new(GL.GenBuffers, GL.DeleteBuffers);
    public static GpuObject VertexArray() => new(GL.GenVertexArrays, GL.DeleteVertexArrays);
    public static GpuObject Framebuffer() => new(GL.GenFramebuffers, GL.DeleteFramebuffers);
    public static GpuObject Renderbuffer() => new(GL.GenRenderbuffers, GL.DeleteRenderbuffers);

    public static void Free(ref GpuObject? resource)
    {
        resource?.Dispose();
        resource = null;
    }

    public static void EmptyTrash()
    {
        while (trash.TryDequeue(out var item))
        {
            int id = item.Id;
            ((delegate* unmanaged<int, int*, void>)item.Delete)(1, &id);
        }
    }

    public void Dispose()
    {
        trash.Enqueue((delete, Id));
        GC.SuppressFinalize(this);
    }
}
