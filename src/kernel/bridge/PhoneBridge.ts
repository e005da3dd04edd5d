export interface PhoneBridge {}
