namespace Corvane.Engine;

/// <summary>Generates textures of discs and glows.</summary>
internal static class RoundPicture
{
    /// <param name="alphaAt">How dense it is at a distance from the middle; 1 is the edge.</param>
    public static Texture Paint(int size, Color color, Func<float, float> alphaAt)
    {
        float middle = (size - 1) / 2f, radius = size / 2f - 1;
        Texture picture = new(size, size);
        for (int y = 0; y < size; y++)
        {
            for (int x = 0; x < size; x++)
            {
                float alpha = color.A * Math.Clamp(alphaAt(Vector2.Distance(new(x, y), new(middle)) / radius), 0, 1);
                var pixel = picture.Pixels.AsSpan((y * size + x) * 4, 4);
                (pixel[0], pixel[1], pixel[2], pixel[3]) = (Byte(color.R * alpha), Byte(color.G * alpha), Byte(color.B * alpha), Byte(alpha));
            }
        }
        return picture;
    }

    private static byte Byte(float share) => (byte)MathF.Round(share * 255);
}
