namespace Engine;

/// <summary>The parts of a frame, in their one order.</summary>
public enum Phase { Input, Physics, Start, Update, Routines, Navigation, Animation, AfterUpdate, Draw, EndOfFrame, Destroy }
