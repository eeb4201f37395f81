// How a platform with an access point says where it is.
public record struct CGPoint(float X, float Y);

public record struct CGSize(float Width, float Height);

public record struct CGRect(CGPoint Origin, CGSize Size);
