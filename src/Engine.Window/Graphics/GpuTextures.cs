using System.Runtime.InteropServices;

namespace Corvane.Engine.Window;

/// <summary>The engine's textures on the GPU, fetched when they are first drawn or when a scene is about to need them.</summary>
internal sealed unsafe class GpuTextures : IDisposable
{
    private const int MOST_IN_MEMORY = 8;                // pages that were read and wait for the GPU
    private const int PIXELS_A_PICTURE = 1_000_000;      // so many are handed to the GPU ahead of time

    private readonly Queue<Texture> mAhead = [];
    private readonly List<(Texture Page, Task<nint> Pixels)> mReading = [];
    private IReadOnlyList<SceneObject> mComing = [];
    private Place[] mPlaces = new Place[64];             // by Texture.Id
    private int mScene = 1;

    /// <param name="Id">0 for textures that are not there yet.</param>
    /// <param name="Scene">The last one that drew it, counted from 1.</param>
    /// <param name="IsPage">It comes from a file. The others, letters above all, stay as long as every scene draws them.</param>
    private record struct Place(uint Id, int Scene, bool IsPage);

    public uint Use(Texture texture)
    {
        ref var place = ref PlaceOf(texture);
        (place.Scene, place.IsPage) = (mScene, texture.File is not null);
        if (place.Id == 0) place.Id = texture.File is null ? Upload(texture) : UploadPage(texture, ReadPage(texture));
        else if (texture.ChangedRows.To > 0) Update(place.Id, texture);
        return place.Id;
    }

    /// <summary>Whoever draws this texture draws one from now on that somebody else owns; 0 for none.</summary>
    public void Show(Texture texture, uint id) => PlaceOf(texture) = new(id, mScene, IsPage: false);

    private ref Place PlaceOf(Texture texture)
    {
        if (texture.Id >= mPlaces.Length) Array.Resize(ref mPlaces, Math.Max(texture.Id + 1, mPlaces.Length * 2));
        return ref mPlaces[texture.Id];
    }

    /// <summary>
    /// Fetches all pages of a new scene at once, with every core, so that the game doesn't halt whenever somebody comes into view.
    /// What this scene doesn't know makes room; whoever draws it again brings it back. For the first scene, which only shows a logo, nobody
    /// waits: the pages follow while it is seen.
    /// </summary>
    public void Prepare(World world)
    {
        FinishReading();
        var wanted = Renderer.TexturesOf(world.Roots);
        var kept = wanted.Select(texture => texture.Id).ToHashSet();
        for (int i = 0; i < mPlaces.Length; i++)
            if (mPlaces[i].Id != 0 && (mPlaces[i].IsPage || mPlaces[i].Scene < mScene) && !kept.Contains(i)) Unload(i);
        var missing = wanted.Where(IsMissing).ToArray();
        if (mScene++ == 1) Array.ForEach(missing, mAhead.Enqueue);
        else foreach (var (page, pixels) in missing.AsParallel().WithMergeOptions(ParallelMergeOptions.NotBuffered).Select(t => (t, ReadPage(t))))
            PlaceOf(page) = new(UploadPage(page, pixels), mScene, IsPage: true);
    }

    private bool IsMissing(Texture texture) => texture.File is not null && PlaceOf(texture).Id == 0;

    /// <summary>Fetches the pages of the next scene while the player still sees this one: a few with each picture, since the GPU takes a moment for them.</summary>
    public void FetchAhead(IReadOnlyList<SceneObject> coming)
    {
        if (coming != mComing)
        {
            mComing = coming;
            foreach (var texture in Renderer.TexturesOf(coming)) mAhead.Enqueue(texture);
        }
        while (mReading.Count < MOST_IN_MEMORY && mAhead.TryDequeue(out var page))
            if (IsMissing(page)) mReading.Add((page, Task.Run(() => ReadPage(page))));
        for (int pixels = 0; pixels < PIXELS_A_PICTURE && mReading.FindIndex(static one => one.Pixels.IsCompleted) is >= 0 and var read;)
        {
            pixels += mReading[read].Page.Width * mReading[read].Page.Height;
            Take(mReading[read]);
            mReading.RemoveAt(read);
        }
    }

    private void FinishReading()
    {
        mAhead.Clear();
        foreach (var one in mReading) Take(one);
        mReading.Clear();
    }

    private void Take((Texture Page, Task<nint> Pixels) read)
    {
        nint pixels = read.Pixels.GetAwaiter().GetResult();
        if (PlaceOf(read.Page).Id == 0) PlaceOf(read.Page) = new(UploadPage(read.Page, pixels), mScene, IsPage: true);
        else NativeMemory.Free((void*)pixels);           // somebody has drawn with it meanwhile
    }

    private void Unload(int texture)
    {
        Gl.Free(Gl.DeleteTextures, mPlaces[texture].Id);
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
        uint id = Gpu.LoadTexture((void*)pixels, texture.Width, texture.Height);
        NativeMemory.Free((void*)pixels);
        Gpu.SmoothWhenSmaller(id);
        return id;
    }

    private static uint Upload(Texture texture)
    {
        uint id;
        fixed (byte* pixels = texture.Pixels) id = Gpu.LoadTexture(pixels, texture.Width, texture.Height);
        texture.Uploaded();
        Gpu.Smooth(id, texture.Repeats);
        return id;
    }

    private static void Update(uint id, Texture texture)
    {
        var (from, to) = texture.ChangedRows;
        Gl.BindTexture(Gl.TEXTURE_2D, id);
        fixed (byte* pixels = texture.Pixels)
            Gl.TexSubImage2D(Gl.TEXTURE_2D, 0, 0, from, texture.Width, to - from, Gl.RGBA, Gl.UNSIGNED_BYTE, pixels + from * texture.Width * 4);
        texture.Uploaded();
    }

    public void Dispose()
    {
        FinishReading();
        for (int i = 0; i < mPlaces.Length; i++)
            if (mPlaces[i].Id != 0) Unload(i);
    }
}
