using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Window;

/// <summary>The engine's textures on the GPU, fetched when they are first drawn.</summary>
internal sealed unsafe class GpuTextures : IDisposable
{
    private readonly Dictionary<int, Sheet> mSheets = [];
    private uint[] mIds = new uint[64];                  // by Texture.Id; 0 for those that are not there yet

    public uint Use(Texture texture)
    {
        if (texture.Id >= mIds.Length) Array.Resize(ref mIds, Math.Max(texture.Id + 1, mIds.Length * 2));
        ref uint id = ref mIds[texture.Id];
        if (id == 0) id = texture.IsForCamera ? SheetOf(texture).Texture : Load(texture);
        else if (texture.ChangedRows.To > 0) Update(id, texture);
        return id;
    }

    /// <summary>Where a camera draws that has this texture as its target.</summary>
    public Sheet SheetOf(Texture texture)
    {
        if (!texture.IsForCamera) throw new ArgumentException("a camera can only draw into a texture made with Texture.ForCamera");
        if (mSheets.TryGetValue(texture.Id, out var sheet)) return sheet;
        return mSheets[texture.Id] = new(texture.Width, texture.Height);
    }

    private static uint Load(Texture texture)
    {
        uint id;
        if (texture.File is not null)
        {
            int count = texture.Width * texture.Height;
            var pixels = (uint*)NativeMemory.Alloc((nuint)count, sizeof(uint));
            try
            {
                texture.ReadFile(new(pixels, count));
                id = Rlgl.LoadTexture(pixels, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, 1);
            }
            finally
            {
                NativeMemory.Free(pixels);
            }
        }
        else
        {
            fixed (byte* pixels = texture.Pixels) id = Rlgl.LoadTexture(pixels, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, 1);
            texture.Uploaded();
        }
        if (texture.File is null) Gpu.Smooth(id, texture.Repeats);
        else Gpu.SmoothWhenSmaller(id, texture.Width, texture.Height);
        return id;
    }

    private static void Update(uint id, Texture texture)
    {
        var (from, to) = texture.ChangedRows;
        fixed (byte* pixels = texture.Pixels)
            Rlgl.UpdateTexture(id, 0, from, texture.Width, to - from, PixelFormat.UncompressedR8G8B8A8, pixels + from * texture.Width * 4);
        texture.Uploaded();
    }

    public void Dispose()
    {
        foreach (var sheet in mSheets.Values) sheet.Dispose();
        foreach (uint id in mIds)
            if (id != 0 && !mSheets.Values.Any(sheet => sheet.Texture == id)) Rlgl.UnloadTexture(id);
    }
}
