Console.WriteLine("nothing to play yet");
