namespace Engine;

/// <summary>The phases of a frame, in order.</summary>
public enum Phase { Input, Physics, Start, Update, Routines, Navigation, Animation, AfterUpdate, Draw, EndOfFrame, Destroy }
