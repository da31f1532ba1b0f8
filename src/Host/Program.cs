System.Console.WriteLine("nothing to show yet");
