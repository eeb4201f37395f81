using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Window;

/// <summary>The engine's textures on the GPU, fetched when they are first drawn or when a scene is about to need them.</summary>
internal sealed unsafe class GpuTextures : IDisposable
{
    private readonly Dictionary<int, Sheet> mSheets = [];
    private Place[] mPlaces = new Place[64];             // by Texture.Id
    private int mScene = 1;

    /// <param name="Id">0 for textures that are not there yet.</param>
    /// <param name="Scene">The last one that drew it, counted from 1.</param>
    private record struct Place(uint Id, int Scene);

    public uint Use(Texture texture)
    {
        ref var place = ref PlaceOf(texture);
        place.Scene = mScene;
        if (place.Id == 0) place.Id = texture.IsForCamera ? SheetOf(texture).Texture : texture.File is null ? Upload(texture) : UploadPage(texture, ReadPage(texture));
        else if (texture.ChangedRows.To > 0) Update(place.Id, texture);
        return place.Id;
    }

    private ref Place PlaceOf(Texture texture)
    {
        if (texture.Id >= mPlaces.Length) Array.Resize(ref mPlaces, Math.Max(texture.Id + 1, mPlaces.Length * 2));
        return ref mPlaces[texture.Id];
    }

    /// <summary>Where a camera draws that has this texture as its target.</summary>
    public Sheet SheetOf(Texture texture)
    {
        if (!texture.IsForCamera) throw new ArgumentException("a camera can only draw into a texture made with Texture.ForCamera");
        if (mSheets.TryGetValue(texture.Id, out var sheet)) return sheet;
        return mSheets[texture.Id] = new(texture.Width, texture.Height);
    }

    /// <summary>
    /// Fetches all pages of a new scene at once, with every core, so that the game doesn't halt whenever somebody comes into view.
    /// What the last scene hasn't drawn and this one doesn't know makes room; whoever draws it again brings it back.
    /// </summary>
    public void Prepare(World world)
    {
        List<SpriteRenderer> pictures = [];
        List<UiImage> images = [];
        world.FindAll(pictures, inactiveToo: true);
        world.FindAll(images, inactiveToo: true);
        HashSet<Texture> wanted = [.. pictures.Select(p => p.Sprite).Concat(images.Select(i => i.Sprite)).Select(s => s?.Texture).OfType<Texture>()];
        var kept = wanted.Select(texture => texture.Id).ToHashSet();
        for (int i = 0; i < mPlaces.Length; i++)
            if (mPlaces[i].Id != 0 && mPlaces[i].Scene < mScene && !kept.Contains(i)) Unload(i);
        mScene++;
        var missing = wanted.Where(texture => texture.File is not null && PlaceOf(texture).Id == 0).ToArray();
        foreach (var (page, pixels) in missing.AsParallel().WithMergeOptions(ParallelMergeOptions.NotBuffered).Select(t => (t, ReadPage(t))))
            PlaceOf(page) = new(UploadPage(page, pixels), mScene);
    }

    private void Unload(int texture)
    {
        if (mSheets.Remove(texture, out var sheet)) sheet.Dispose();
        else Rlgl.UnloadTexture(mPlaces[texture].Id);
        mPlaces[texture] = default;
    }

    private static nint ReadPage(Texture texture)
    {
        int count = texture.Width * texture.Height;
        var pixels = (uint*)NativeMemory.Alloc((nuint)count, sizeof(uint));
        try
        {
            texture.ReadFile(new(pixels, count));
            return (nint)pixels;
        }
        catch
        {
            NativeMemory.Free(pixels);
            throw;
        }
    }

    private static uint UploadPage(Texture texture, nint pixels)
    {
        uint id = Rlgl.LoadTexture((void*)pixels, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, 1);
        NativeMemory.Free((void*)pixels);
        Gpu.SmoothWhenSmaller(id, texture.Width, texture.Height);
        return id;
    }

    private static uint Upload(Texture texture)
    {
        uint id;
        fixed (byte* pixels = texture.Pixels) id = Rlgl.LoadTexture(pixels, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, 1);
        texture.Uploaded();
        Gpu.Smooth(id, texture.Repeats);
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
        for (int i = 0; i < mPlaces.Length; i++)
            if (mPlaces[i].Id != 0) Unload(i);
        foreach (var sheet in mSheets.Values) sheet.Dispose();              // drawn into, but never shown
    }
}
